// The account's page, and the strip that names the player on every page.
#pragma once
#include "ui/mainmenu/MainMenuPage.h"
#include "ui/widgets/Figure.h"

class MainMenuPersonal : public MainMenuPage {
public:
    Ref<Figure> playerFigure;
};

class AccountInfoLabel : public BaseMenuUI {
public:
    static void SetInfo(int unread);
};
