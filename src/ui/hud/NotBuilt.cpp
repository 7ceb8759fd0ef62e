#include "base/NotBuilt.h"

#include "ui/hud/GameplayUI.h"
#include "ui/hud/PlayerNamesManager.h"
#include "ui/inventory/InventoryControl.h"

void GameplayUI::ChatButtonClicked(ChatUI*) { NotBuilt("GameplayUI::ChatButtonClicked"); }
void GameplayUI::ExpressionsButtonClicked() { NotBuilt("GameplayUI::ExpressionsButtonClicked"); }

void InventoryControl::OpenConsumableMenuBasedOnIK(InventoryKey, Node*) {
    NotBuilt("InventoryControl::OpenConsumableMenuBasedOnIK");
}
void InventoryControl::UseConsumable(InventoryKey) { NotBuilt("InventoryControl::UseConsumable"); }

void PlayerNamesManager::HideAllWrenches() { NotBuilt("PlayerNamesManager::HideAllWrenches"); }
void PlayerNamesManager::ShowAllWrenches() { NotBuilt("PlayerNamesManager::ShowAllWrenches"); }
void PlayerNamesManager::UpdateMyStatusIcon(StatusIconType) { NotBuilt("PlayerNamesManager::UpdateMyStatusIcon"); }
void PlayerNamesManager::SetVIPColorInName(const std::string&) { NotBuilt("PlayerNamesManager::SetVIPColorInName"); }
