// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "client/ui/mainmenu/MainMenuPopup.h"

// clang-format off
void MainMenuPopup::GetMoreInventoryClicked() { NotBuilt("MainMenuPopup::GetMoreInventoryClicked"); }
void MainMenuPopup::GetMoreMoneyClicked() { NotBuilt("MainMenuPopup::GetMoreMoneyClicked"); }
