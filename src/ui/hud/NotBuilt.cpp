// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "ui/hud/GameplayUI.h"
#include "ui/hud/PlayerNamesManager.h"
#include "ui/hud/BattleNotices.h"
#include "ui/hud/WorldTimeLeftBarUI.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void BattleOnOffNotification::Setup() { NotBuilt("BattleOnOffNotification::Setup"); }
void GameplayUI::ActivateBattleMode() { NotBuilt("GameplayUI::ActivateBattleMode"); }
void GameplayUI::DeactivateBattleMode() { NotBuilt("GameplayUI::DeactivateBattleMode"); }
void GameplayUI::ExitButtonClicked() { NotBuilt("GameplayUI::ExitButtonClicked"); }
void GameplayUI::FinishFishingAnimationBasedOnState() { NotBuilt("GameplayUI::FinishFishingAnimationBasedOnState"); }
bool GameplayUI::IsFishingActionButtonUsable() const { NotBuilt("GameplayUI::IsFishingActionButtonUsable"); return {}; }
void GameplayUI::PlayerSpecialTimerEffect() { NotBuilt("GameplayUI::PlayerSpecialTimerEffect"); }
void GameplayUI::SetSpecialTimerProgress(float value) { NotBuilt("GameplayUI::SetSpecialTimerProgress"); }
void GameplayUI::SetupSpecialButtonAndNotification() { NotBuilt("GameplayUI::SetupSpecialButtonAndNotification"); }
Routine GameplayUI::ShowResultsUI(bool failure, std::string extraInfo) { NotBuilt("GameplayUI::ShowResultsUI"); co_return; }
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
void WorldTimeLeftBarUI::SetWorldTimeLeftBarValues(const std::string&, DateTime, DateTime) { NotBuilt("WorldTimeLeftBarUI::SetWorldTimeLeftBarValues"); }
