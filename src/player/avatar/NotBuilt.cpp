// Operations that are declared and called, and not built yet. A real body anywhere wins over the one here.
#include "base/NotBuilt.h"
#include "player/avatar/Player.h"
#include "player/avatar/remote/NetworkPlayers.h"
#include "player/avatar/remote/SimpleRemoteInterpolation.h"
#include "player/record/PlayerData.h"
#include "ui/chat/RequestBubbles.h"
#include "ui/framework/RootUI.h"
#include "ui/hud/GameplayUI.h"
#include "ui/hud/PlayerNamesManager.h"
#include "world/controller/WorldController.h"
#include "world/items/Containers.h"
#include "world/items/Machines.h"
#include "world/model/World.h"
#include "world/view/Bullets.h"
#include "world/view/FreeSpaceController.h"
#include "world/view/GenericStorage.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
[[gnu::weak]] BlockType Player::ChangeFamiliar(BlockType blockType, const std::string& name, bool isMaxLevel) { NotBuilt("Player::ChangeFamiliar"); return {}; }
[[gnu::weak]] FamiliarAnimationNames Player::GetFamiliarCurrentAnimation() const { NotBuilt("Player::GetFamiliarCurrentAnimation"); return {}; }
[[gnu::weak]] Routine GameplayUI::ShowResultsUI(bool failure, std::string extraInfo) { NotBuilt("GameplayUI::ShowResultsUI"); co_return; }
[[gnu::weak]] MultiplayerMinigameBubble* MultiplayerMinigameBubble::GetAvailable() { NotBuilt("MultiplayerMinigameBubble::GetAvailable"); return nullptr; }
[[gnu::weak]] TradeBubble* TradeBubble::GetAvailable() { NotBuilt("TradeBubble::GetAvailable"); return nullptr; }
[[gnu::weak]] bool GameplayUI::IsFishingActionButtonUsable() const { NotBuilt("GameplayUI::IsFishingActionButtonUsable"); return {}; }
[[gnu::weak]] bool Player::IsFishStrikeActive() const { NotBuilt("Player::IsFishStrikeActive"); return {}; }
[[gnu::weak]] bool Player::IsFishingLineActive() const { NotBuilt("Player::IsFishingLineActive"); return {}; }
[[gnu::weak]] bool WorldController::IsWiringBlockActive(Vector2i mapPoint) const { NotBuilt("WorldController::IsWiringBlockActive"); return {}; }
[[gnu::weak]] bool WorldController::SetBaitWithTool(BlockType lure, Vector2i mapPoint) { NotBuilt("WorldController::SetBaitWithTool"); return {}; }
[[gnu::weak]] bool WorldController::SetRecallWithTool(BlockType recallItem, BlockType recallBlockType, Vector2i mapPoint, LayerType layer) { NotBuilt("WorldController::SetRecallWithTool"); return {}; }
[[gnu::weak]] bool WorldController::SetThrownMessageWithTool(BlockType bottle, Vector2i mapPoint) { NotBuilt("WorldController::SetThrownMessageWithTool"); return {}; }
[[gnu::weak]] float Bullets::GetBulletLifeTime(Vector2 target) const { NotBuilt("Bullets::GetBulletLifeTime"); return {}; }
[[gnu::weak]] float WorldController::GetWindXForce(Vector2 avatar, bool isGrounded) const { NotBuilt("WorldController::GetWindXForce"); return {}; }
[[gnu::weak]] float WorldController::GetWindYForce(Vector2 avatar) const { NotBuilt("WorldController::GetWindYForce"); return {}; }
[[gnu::weak]] void Bullets::ResetByPlayerPool() { NotBuilt("Bullets::ResetByPlayerPool"); }
[[gnu::weak]] void Bullets::SetBullet(BlockType gun) { NotBuilt("Bullets::SetBullet"); }
[[gnu::weak]] void Bullets::ShootBullet(Vector2 target) { NotBuilt("Bullets::ShootBullet"); }
[[gnu::weak]] void GameplayUI::ActivateBattleMode() { NotBuilt("GameplayUI::ActivateBattleMode"); }
[[gnu::weak]] void GameplayUI::DeactivateBattleMode() { NotBuilt("GameplayUI::DeactivateBattleMode"); }
[[gnu::weak]] void GameplayUI::ExitButtonClicked() { NotBuilt("GameplayUI::ExitButtonClicked"); }
[[gnu::weak]] void GameplayUI::PlayerSpecialTimerEffect() { NotBuilt("GameplayUI::PlayerSpecialTimerEffect"); }
[[gnu::weak]] void GameplayUI::SetSpecialTimerProgress(float value) { NotBuilt("GameplayUI::SetSpecialTimerProgress"); }
[[gnu::weak]] void MultiplayerMinigameBubble::Hide(bool forced) { NotBuilt("MultiplayerMinigameBubble::Hide"); }
[[gnu::weak]] void MultiplayerMinigameBubble::Show(Player& asking, MultiplayerMinigameType type, const std::string& playerId) { NotBuilt("MultiplayerMinigameBubble::Show"); }
[[gnu::weak]] void MultiplayerMinigameBubble::TimeIsUp() { NotBuilt("MultiplayerMinigameBubble::TimeIsUp"); }
[[gnu::weak]] void Player::ChangeFamiliarName(const std::string& name, bool isMaxLevel) { NotBuilt("Player::ChangeFamiliarName"); }
[[gnu::weak]] void Player::ChangeFamiliarNameColor(bool isMaxLevel) { NotBuilt("Player::ChangeFamiliarNameColor"); }
[[gnu::weak]] void Player::ChangeFamiliarRemote(BlockType blockType, const std::string& name, bool isMaxLevel) { NotBuilt("Player::ChangeFamiliarRemote"); }
[[gnu::weak]] void Player::CheckJetRaceFinishLine(Vector2i mapPoint) { NotBuilt("Player::CheckJetRaceFinishLine"); }
[[gnu::weak]] void Player::DeactivateFishingLine() { NotBuilt("Player::DeactivateFishingLine"); }
[[gnu::weak]] void Player::DrawWiringWire() { NotBuilt("Player::DrawWiringWire"); }
[[gnu::weak]] void Player::HideFamiliar() { NotBuilt("Player::HideFamiliar"); }
[[gnu::weak]] void Player::HideWrench() { NotBuilt("Player::HideWrench"); }
[[gnu::weak]] void Player::InstantiateFamiliar() { NotBuilt("Player::InstantiateFamiliar"); }
[[gnu::weak]] void Player::PlayFamiliarAnimation(FamiliarAnimationNames animation) { NotBuilt("Player::PlayFamiliarAnimation"); }
[[gnu::weak]] void Player::PlayFishingHeadAnimation(AnimationNames animation, float forceKeepOnTime) { NotBuilt("Player::PlayFishingHeadAnimation"); }
[[gnu::weak]] void Player::PlayFishingMainAnimation(AnimationNames animation) { NotBuilt("Player::PlayFishingMainAnimation"); }
[[gnu::weak]] void Player::RemoveFamiliar() { NotBuilt("Player::RemoveFamiliar"); }
[[gnu::weak]] void Player::ResetFamiliarPosition() { NotBuilt("Player::ResetFamiliarPosition"); }
[[gnu::weak]] void Player::SetBackAudioVolume(float distance) { NotBuilt("Player::SetBackAudioVolume"); }
[[gnu::weak]] void Player::SetFishing(FishingState state) { NotBuilt("Player::SetFishing"); }
[[gnu::weak]] void Player::ShowFamiliar() { NotBuilt("Player::ShowFamiliar"); }
[[gnu::weak]] void Player::ShowWrench() { NotBuilt("Player::ShowWrench"); }
[[gnu::weak]] void Player::ToolWiringAction(Vector2i mapPoint) { NotBuilt("Player::ToolWiringAction"); }
[[gnu::weak]] void Player::ToolWrenchAction(Vector2 point, Vector2i mapPoint) { NotBuilt("Player::ToolWrenchAction"); }
[[gnu::weak]] void Player::UpdateWiringWireState() { NotBuilt("Player::UpdateWiringWireState"); }
[[gnu::weak]] void PlayerNamesManager::AddNewPlayerNameEntry(const std::string& playerId, Node* avatar, bool isVIP) { NotBuilt("PlayerNamesManager::AddNewPlayerNameEntry"); }
[[gnu::weak]] void PlayerNamesManager::RemovePlayerNameEntry(const std::string& playerId) { NotBuilt("PlayerNamesManager::RemovePlayerNameEntry"); }
[[gnu::weak]] void PlayerNamesManager::UpdateFlag(const std::string& playerId, const std::string& userName, std::int16_t countryCode) { NotBuilt("PlayerNamesManager::UpdateFlag"); }
[[gnu::weak]] void PlayerNamesManager::UpdatePlayerEntryValues(const std::string& playerId, const Entry& entry) { NotBuilt("PlayerNamesManager::UpdatePlayerEntryValues"); }
[[gnu::weak]] void PlayerNamesManager::UpdateRightsIcon(const std::string& playerId, const std::string& userName, PlayerAuthorityLevel level) { NotBuilt("PlayerNamesManager::UpdateRightsIcon"); }
[[gnu::weak]] void PlayerNamesManager::UpdateRightsIconsOnWorldLockUpdate(const ILockWorld* lock) { NotBuilt("PlayerNamesManager::UpdateRightsIconsOnWorldLockUpdate"); }
[[gnu::weak]] void PlayerNamesManager::UpdateStatusIcon(const std::string& playerId, int statusIcon) { NotBuilt("PlayerNamesManager::UpdateStatusIcon"); }
[[gnu::weak]] void SimpleRemoteInterpolation::DeactivateFishingLine() { NotBuilt("SimpleRemoteInterpolation::DeactivateFishingLine"); }
[[gnu::weak]] void SimpleRemoteInterpolation::FishingCancel() { NotBuilt("SimpleRemoteInterpolation::FishingCancel"); }
[[gnu::weak]] void SimpleRemoteInterpolation::SetFishMapPointAndActivateFishingLine(FishingState state, Vector2i mapPoint) { NotBuilt("SimpleRemoteInterpolation::SetFishMapPointAndActivateFishingLine"); }
[[gnu::weak]] void TradeBubble::Hide(bool forced) { NotBuilt("TradeBubble::Hide"); }
[[gnu::weak]] void TradeBubble::Show(Player& asking, const std::string& playerId) { NotBuilt("TradeBubble::Show"); }
[[gnu::weak]] void TradeBubble::TimeIsUp() { NotBuilt("TradeBubble::TimeIsUp"); }
[[gnu::weak]] void WorldController::ActivateLockEffectiveArea(Vector2i lock) { NotBuilt("WorldController::ActivateLockEffectiveArea"); }
[[gnu::weak]] void WorldController::ActivateLockEffectiveAreaSpriteChangeOnly(Vector2i lock) { NotBuilt("WorldController::ActivateLockEffectiveAreaSpriteChangeOnly"); }
[[gnu::weak]] void WorldController::ActivateSpriteAnimationWithUserInput(Vector2i mapPoint) { NotBuilt("WorldController::ActivateSpriteAnimationWithUserInput"); }
[[gnu::weak]] void WorldController::ActivateWiringLayer() { NotBuilt("WorldController::ActivateWiringLayer"); }
[[gnu::weak]] void WorldController::AdjustGiftBoxAfterUpdate(WorldItemBase& item, Vector2i mapPoint) { NotBuilt("WorldController::AdjustGiftBoxAfterUpdate"); }
[[gnu::weak]] void WorldController::AdjustStorageAfterClose(WorldItemBase& item, Vector2i mapPoint) { NotBuilt("WorldController::AdjustStorageAfterClose"); }
[[gnu::weak]] void WorldController::ChangeWeather(WeatherType type) { NotBuilt("WorldController::ChangeWeather"); }
[[gnu::weak]] void WorldController::ClearFakeAnimationOnAtMapPoint(Vector2i mapPoint) { NotBuilt("WorldController::ClearFakeAnimationOnAtMapPoint"); }
[[gnu::weak]] void WorldController::ClearFakeAnimationOnAtMapPoint(Vector2i mapPoint, bool trueState) { NotBuilt("WorldController::ClearFakeAnimationOnAtMapPoint"); }
[[gnu::weak]] void WorldController::DeactivateLockEffectiveArea(BlockType type, Vector2i lock) { NotBuilt("WorldController::DeactivateLockEffectiveArea"); }
[[gnu::weak]] void WorldController::DeactivateSpriteAnimationWithUserInput(Vector2i mapPoint) { NotBuilt("WorldController::DeactivateSpriteAnimationWithUserInput"); }
[[gnu::weak]] void WorldController::DeactivateWiringLayer() { NotBuilt("WorldController::DeactivateWiringLayer"); }
[[gnu::weak]] void WorldController::DestroyEventCreature(bool playDyingAudio) { NotBuilt("WorldController::DestroyEventCreature"); }
[[gnu::weak]] void WorldController::DestroyGiftBoxPrize(Vector2i mapPoint) { NotBuilt("WorldController::DestroyGiftBoxPrize"); }
[[gnu::weak]] void WorldController::DestroyPet(int aiPetID) { NotBuilt("WorldController::DestroyPet"); }
[[gnu::weak]] void WorldController::DoBlockAppearEffect(Vector2i mapPoint, BlockType type) { NotBuilt("WorldController::DoBlockAppearEffect"); }
[[gnu::weak]] void WorldController::DoBlockDestroyEffect(Vector2i mapPoint, BlockType destroyed) { NotBuilt("WorldController::DoBlockDestroyEffect"); }
[[gnu::weak]] void WorldController::DoClanLevelUp(Vector2i mapPoint) { NotBuilt("WorldController::DoClanLevelUp"); }
[[gnu::weak]] void WorldController::DoFakeAnimationOnAtMapPoint(Vector2i mapPoint, bool isOn, float seconds) { NotBuilt("WorldController::DoFakeAnimationOnAtMapPoint"); }
[[gnu::weak]] void WorldController::DoGemBurstParticleSystemForAIEnemy(Vector2 position) { NotBuilt("WorldController::DoGemBurstParticleSystemForAIEnemy"); }
[[gnu::weak]] void WorldController::DoGiftBoxPrize(Vector2i mapPoint) { NotBuilt("WorldController::DoGiftBoxPrize"); }
[[gnu::weak]] void WorldController::DoNoobLockUpgradeEffect(Vector2i mapPoint) { NotBuilt("WorldController::DoNoobLockUpgradeEffect"); }
[[gnu::weak]] void WorldController::HideAllPetWrenches() { NotBuilt("WorldController::HideAllPetWrenches"); }
[[gnu::weak]] void WorldController::InstantiateFogOfWar() { NotBuilt("WorldController::InstantiateFogOfWar"); }
[[gnu::weak]] void WorldController::MakeNPC(Vector2i mapPoint) { NotBuilt("WorldController::MakeNPC"); }
[[gnu::weak]] void WorldController::MakeRecallAnimation(BlockType recallBlockType, Vector2i mapPoint, Player& target) { NotBuilt("WorldController::MakeRecallAnimation"); }
[[gnu::weak]] void WorldController::NPCMessageHidden(Vector2i mapPoint) { NotBuilt("WorldController::NPCMessageHidden"); }
[[gnu::weak]] void WorldController::OpenBonusBox(Vector2i mapPoint, BlockType blockType) { NotBuilt("WorldController::OpenBonusBox"); }
[[gnu::weak]] void WorldController::SetOuijaBoardText(Vector2i mapPoint, int textIndex) { NotBuilt("WorldController::SetOuijaBoardText"); }
[[gnu::weak]] void WorldController::SetWiringBorders() { NotBuilt("WorldController::SetWiringBorders"); }
[[gnu::weak]] void WorldController::ShowAllPetWrenches() { NotBuilt("WorldController::ShowAllPetWrenches"); }
[[gnu::weak]] void WorldController::ShowLockAreas() { NotBuilt("WorldController::ShowLockAreas"); }
[[gnu::weak]] void WorldController::ShowWiring(Vector2i mapPoint) { NotBuilt("WorldController::ShowWiring"); }
[[gnu::weak]] void WorldController::UpdateClanQuestBotShowNewIconFlag(bool showNewIcon) { NotBuilt("WorldController::UpdateClanQuestBotShowNewIconFlag"); }
[[gnu::weak]] void WorldController::UpdateDailyQuestNPCShowNewIconFlag(bool showNewIcon) { NotBuilt("WorldController::UpdateDailyQuestNPCShowNewIconFlag"); }
[[gnu::weak]] void WorldController::UpdateFogOfWarByPlayerMapPoint(Vector2i mapPoint) { NotBuilt("WorldController::UpdateFogOfWarByPlayerMapPoint"); }
[[gnu::weak]] void WorldController::UpdateGuestBookAnimation(Vector2i mapPoint) { NotBuilt("WorldController::UpdateGuestBookAnimation"); }
[[gnu::weak]] void WorldController::UpdateGuestBooksAnimations() { NotBuilt("WorldController::UpdateGuestBooksAnimations"); }
[[gnu::weak]] void WorldController::UpdateInfoNPCShowNewIconFlag(InfoType topic, bool showNewIcon) { NotBuilt("WorldController::UpdateInfoNPCShowNewIconFlag"); }
[[gnu::weak]] void WorldController::UpdateMannequin(Vector2i mapPoint) { NotBuilt("WorldController::UpdateMannequin"); }
[[gnu::weak]] void WorldController::UpdatePetData(int id, IPet& petData) { NotBuilt("WorldController::UpdatePetData"); }
[[gnu::weak]] void WorldController::WarpToWorldFailed(WorldJoinResult result) { NotBuilt("WorldController::WarpToWorldFailed"); }
