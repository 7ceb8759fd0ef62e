// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "world/controller/WorldController.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void WorldController::ActivateLockEffectiveArea(Vector2i lock) { NotBuilt("WorldController::ActivateLockEffectiveArea"); }
void WorldController::ActivateLockEffectiveAreaSpriteChangeOnly(Vector2i lock) { NotBuilt("WorldController::ActivateLockEffectiveAreaSpriteChangeOnly"); }
void WorldController::ActivateSpriteAnimationWithUserInput(Vector2i mapPoint) { NotBuilt("WorldController::ActivateSpriteAnimationWithUserInput"); }
void WorldController::AdjustGiftBoxAfterUpdate(WorldItemBase& item, Vector2i mapPoint) { NotBuilt("WorldController::AdjustGiftBoxAfterUpdate"); }
void WorldController::AdjustStorageAfterClose(WorldItemBase& item, Vector2i mapPoint) { NotBuilt("WorldController::AdjustStorageAfterClose"); }
void WorldController::ChangeWeather(WeatherType type) { NotBuilt("WorldController::ChangeWeather"); }
void WorldController::CheckShouldActivateGroupPortal(Vector2i mapPoint) { NotBuilt("WorldController::CheckShouldActivateGroupPortal"); }
void WorldController::ClearFakeAnimationOnAtMapPoint(Vector2i mapPoint) { NotBuilt("WorldController::ClearFakeAnimationOnAtMapPoint"); }
void WorldController::ClearFakeAnimationOnAtMapPoint(Vector2i mapPoint, bool trueState) { NotBuilt("WorldController::ClearFakeAnimationOnAtMapPoint"); }
void WorldController::CreateWeatherParticle() { NotBuilt("WorldController::CreateWeatherParticle"); }
void WorldController::DeactivateLockEffectiveArea(BlockType type, Vector2i lock) { NotBuilt("WorldController::DeactivateLockEffectiveArea"); }
void WorldController::DeactivateSpriteAnimationWithUserInput(Vector2i mapPoint) { NotBuilt("WorldController::DeactivateSpriteAnimationWithUserInput"); }
void WorldController::DestroyEventCreature(bool playDyingAudio) { NotBuilt("WorldController::DestroyEventCreature"); }
void WorldController::DestroyGiftBoxPrize(Vector2i mapPoint) { NotBuilt("WorldController::DestroyGiftBoxPrize"); }
void WorldController::DestroyWeatherParticle() { NotBuilt("WorldController::DestroyWeatherParticle"); }
void WorldController::DoBlockAppearEffect(Vector2i mapPoint, BlockType type) { NotBuilt("WorldController::DoBlockAppearEffect"); }
void WorldController::DoBlockDestroyEffect(Vector2i mapPoint, BlockType destroyed) { NotBuilt("WorldController::DoBlockDestroyEffect"); }
void WorldController::DoClanLevelUp(Vector2i mapPoint) { NotBuilt("WorldController::DoClanLevelUp"); }
void WorldController::DoFakeAnimationOnAtMapPoint(Vector2i mapPoint, bool isOn, float seconds) { NotBuilt("WorldController::DoFakeAnimationOnAtMapPoint"); }
void WorldController::DoGiftBoxPrize(Vector2i mapPoint) { NotBuilt("WorldController::DoGiftBoxPrize"); }
void WorldController::DoNoobLockUpgradeEffect(Vector2i mapPoint) { NotBuilt("WorldController::DoNoobLockUpgradeEffect"); }
float WorldController::GetWindXForce(Vector2 avatar, bool isGrounded) const { NotBuilt("WorldController::GetWindXForce"); return {}; }
float WorldController::GetWindYForce(Vector2 avatar) const { NotBuilt("WorldController::GetWindYForce"); return {}; }
void WorldController::HideAllPetWrenches() { NotBuilt("WorldController::HideAllPetWrenches"); }
void WorldController::HideClanQuestBotNewIcon() { NotBuilt("WorldController::HideClanQuestBotNewIcon"); }
void WorldController::InstantiateFogOfWar() { NotBuilt("WorldController::InstantiateFogOfWar"); }
void WorldController::InstantiateHalloweenTowerFire() { NotBuilt("WorldController::InstantiateHalloweenTowerFire"); }
void WorldController::InstantiateIntroCinematics() { NotBuilt("WorldController::InstantiateIntroCinematics"); }
void WorldController::InstantiateJetRaceSaw() { NotBuilt("WorldController::InstantiateJetRaceSaw"); }
void WorldController::InstantiateRiftWorldParticles() { NotBuilt("WorldController::InstantiateRiftWorldParticles"); }
bool WorldController::IsClanQuestBotNewIconActive() const { NotBuilt("WorldController::IsClanQuestBotNewIconActive"); return {}; }
void WorldController::MakeNPC(Vector2i mapPoint) { NotBuilt("WorldController::MakeNPC"); }
void WorldController::MakeRecallAnimation(BlockType recallBlockType, Vector2i mapPoint, Player& target) { NotBuilt("WorldController::MakeRecallAnimation"); }
void WorldController::NPCMessageHidden(Vector2i mapPoint) { NotBuilt("WorldController::NPCMessageHidden"); }
bool WorldController::SetBaitWithTool(BlockType lure, Vector2i mapPoint) { NotBuilt("WorldController::SetBaitWithTool"); return {}; }
void WorldController::SetBestSetTrophyText(const BestSetEntryData& entry) { NotBuilt("WorldController::SetBestSetTrophyText"); }
void WorldController::SetFishTournamentTrophyText(const std::string& baby, const std::string& fisherman, const std::string& pro) { NotBuilt("WorldController::SetFishTournamentTrophyText"); }
void WorldController::SetOuijaBoardText(Vector2i mapPoint, int textIndex) { NotBuilt("WorldController::SetOuijaBoardText"); }
bool WorldController::SetRecallWithTool(BlockType recallItem, BlockType recallBlockType, Vector2i mapPoint, LayerType layer) { NotBuilt("WorldController::SetRecallWithTool"); return {}; }
bool WorldController::SetThrownMessageWithTool(BlockType bottle, Vector2i mapPoint) { NotBuilt("WorldController::SetThrownMessageWithTool"); return {}; }
void WorldController::SetWiringBorder(Vector2i mapPoint) { NotBuilt("WorldController::SetWiringBorder"); }
void WorldController::SetWiringWire(Vector2i mapPoint) { NotBuilt("WorldController::SetWiringWire"); }
void WorldController::ShowAllPetWrenches() { NotBuilt("WorldController::ShowAllPetWrenches"); }
void WorldController::ShowClanQuestBotNewIcon() { NotBuilt("WorldController::ShowClanQuestBotNewIcon"); }
void WorldController::StartBlockExtraBehaviors(Vector2i mapPoint) { NotBuilt("WorldController::StartBlockExtraBehaviors"); }
void WorldController::UpdateClanQuestBotShowNewIconFlag(bool showNewIcon) { NotBuilt("WorldController::UpdateClanQuestBotShowNewIconFlag"); }
void WorldController::UpdateDailyQuestNPCShowNewIconFlag(bool showNewIcon) { NotBuilt("WorldController::UpdateDailyQuestNPCShowNewIconFlag"); }
void WorldController::UpdateFogOfWarByPlayerMapPoint(Vector2i mapPoint) { NotBuilt("WorldController::UpdateFogOfWarByPlayerMapPoint"); }
void WorldController::UpdateGuestBookAnimation(Vector2i mapPoint) { NotBuilt("WorldController::UpdateGuestBookAnimation"); }
void WorldController::UpdateGuestBooksAnimations() { NotBuilt("WorldController::UpdateGuestBooksAnimations"); }
void WorldController::UpdateInfoNPCShowNewIconFlag(InfoType topic, bool showNewIcon) { NotBuilt("WorldController::UpdateInfoNPCShowNewIconFlag"); }
void WorldController::UpdateMannequin(Vector2i mapPoint) { NotBuilt("WorldController::UpdateMannequin"); }
void WorldController::UpdatePetData(int id, IPet& petData) { NotBuilt("WorldController::UpdatePetData"); }
void WorldController::WarpToWorldFailed(WorldJoinResult result) { NotBuilt("WorldController::WarpToWorldFailed"); }
void WorldController::UpdateWeatherParticleByZoom() { NotBuilt("WorldController::UpdateWeatherParticleByZoom"); }
