#include "base/NotBuilt.h"

#include "features/people/People.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void People::ShowActions(const std::string&, const std::string&, const PlayerData*) { NotBuilt("People::ShowActions"); }
void PlayerListsUI::ClearValues() { NotBuilt("PlayerListsUI::ClearValues"); }
void PlayerNamesManager::AddNewPlayerNameEntry(const std::string& playerId, Node* avatar, bool isVIP) { NotBuilt("PlayerNamesManager::AddNewPlayerNameEntry"); }
void PlayerNamesManager::HideAllWrenches() { NotBuilt("PlayerNamesManager::HideAllWrenches"); }
void PlayerNamesManager::RemovePlayerNameEntry(const std::string& playerId) { NotBuilt("PlayerNamesManager::RemovePlayerNameEntry"); }
void PlayerNamesManager::SetVIPColorInName(const std::string&) { NotBuilt("PlayerNamesManager::SetVIPColorInName"); }
void PlayerNamesManager::ShowAllWrenches() { NotBuilt("PlayerNamesManager::ShowAllWrenches"); }
void PlayerNamesManager::UpdateFlag(const std::string& playerId, const std::string& userName, std::int16_t countryCode) { NotBuilt("PlayerNamesManager::UpdateFlag"); }
void PlayerNamesManager::UpdateMyStatusIcon(StatusIconType) { NotBuilt("PlayerNamesManager::UpdateMyStatusIcon"); }
void PlayerNamesManager::UpdatePlayerEntryValues(const std::string& playerId, const Entry& entry) { NotBuilt("PlayerNamesManager::UpdatePlayerEntryValues"); }
void PlayerNamesManager::UpdateRightsIcon(const std::string& playerId, const std::string& userName, PlayerAuthorityLevel level) { NotBuilt("PlayerNamesManager::UpdateRightsIcon"); }
void PlayerNamesManager::UpdateRightsIconsOnWorldLockUpdate(const ILockWorld* lock) { NotBuilt("PlayerNamesManager::UpdateRightsIconsOnWorldLockUpdate"); }
void PlayerNamesManager::UpdateStatusIcon(const std::string& playerId, int statusIcon) { NotBuilt("PlayerNamesManager::UpdateStatusIcon"); }
