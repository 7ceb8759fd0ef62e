// The account's page, and the strip that names the player on every page.
#pragma once
#include "engine/ui/Image.h"
#include "ui/mainmenu/MainMenuPage.h"

class MainMenuPersonal : public MainMenuPage {
public:
    Ref<Image> playerImage;
};

class AccountInfoLabel : public BaseMenuUI {
public:
    static void SetInfo(int unread);
};
