// The account's page.
#pragma once
#include "ui/mainmenu/MainMenuPage.h"
#include "ui/widgets/Figure.h"

class MainMenuPersonal : public MainMenuPage {
public:
    Ref<Figure> playerFigure;
};
