// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "ui/mainmenu/MainMenuPersonal.h"
#include "ui/mainmenu/MainMenuPopup.h"
#include "ui/mainmenu/MainMenuTextBubbleScript.h"
#include "ui/mainmenu/MainMenuWorlds.h"

// clang-format off
void AccountInfoLabel::SetInfo(int) { NotBuilt("AccountInfoLabel::SetInfo"); }
void MainMenuPopup::GetMoreInventoryClicked() { NotBuilt("MainMenuPopup::GetMoreInventoryClicked"); }
void MainMenuPopup::GetMoreMoneyClicked() { NotBuilt("MainMenuPopup::GetMoreMoneyClicked"); }
void MainMenuTextBubbleScript::Setup(const std::string&, Vector2) { NotBuilt("MainMenuTextBubbleScript::Setup"); }
void MainMenuWorlds::SetupWelcomeGift() { NotBuilt("MainMenuWorlds::SetupWelcomeGift"); }
void MainMenuWorlds::SetupXmasCalendar() { NotBuilt("MainMenuWorlds::SetupXmasCalendar"); }
