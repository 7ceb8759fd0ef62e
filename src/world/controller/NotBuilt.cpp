// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "world/controller/WorldController.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void WorldController::ActivateLockEffectiveArea(Vector2i lock) { NotBuilt("WorldController::ActivateLockEffectiveArea"); }
void WorldController::ActivateLockEffectiveAreaSpriteChangeOnly(Vector2i lock) { NotBuilt("WorldController::ActivateLockEffectiveAreaSpriteChangeOnly"); }
void WorldController::ChangeWeather(WeatherType type) { NotBuilt("WorldController::ChangeWeather"); }
void WorldController::CheckShouldActivateGroupPortal(Vector2i mapPoint) { NotBuilt("WorldController::CheckShouldActivateGroupPortal"); }
void WorldController::ClearFakeAnimationOnAtMapPoint(Vector2i mapPoint) { NotBuilt("WorldController::ClearFakeAnimationOnAtMapPoint"); }
void WorldController::ClearFakeAnimationOnAtMapPoint(Vector2i mapPoint, bool trueState) { NotBuilt("WorldController::ClearFakeAnimationOnAtMapPoint"); }
void WorldController::CreateWeatherParticle() { NotBuilt("WorldController::CreateWeatherParticle"); }
void WorldController::DeactivateLockEffectiveArea(BlockType type, Vector2i lock) { NotBuilt("WorldController::DeactivateLockEffectiveArea"); }
void WorldController::DestroyWeatherParticle() { NotBuilt("WorldController::DestroyWeatherParticle"); }
void WorldController::DoBlockAppearEffect(Vector2i mapPoint, BlockType type) { NotBuilt("WorldController::DoBlockAppearEffect"); }
void WorldController::DoBlockDestroyEffect(Vector2i mapPoint, BlockType destroyed) { NotBuilt("WorldController::DoBlockDestroyEffect"); }
void WorldController::DoFakeAnimationOnAtMapPoint(Vector2i mapPoint, bool isOn, float seconds) { NotBuilt("WorldController::DoFakeAnimationOnAtMapPoint"); }
void WorldController::DoNoobLockUpgradeEffect(Vector2i mapPoint) { NotBuilt("WorldController::DoNoobLockUpgradeEffect"); }
float WorldController::GetWindXForce(Vector2 avatar, bool isGrounded) const { NotBuilt("WorldController::GetWindXForce"); return {}; }
float WorldController::GetWindYForce(Vector2 avatar) const { NotBuilt("WorldController::GetWindYForce"); return {}; }
void WorldController::MakeRecallAnimation(BlockType recallBlockType, Vector2i mapPoint, Player& target) { NotBuilt("WorldController::MakeRecallAnimation"); }
void WorldController::SetOuijaBoardText(Vector2i mapPoint, int textIndex) { NotBuilt("WorldController::SetOuijaBoardText"); }
bool WorldController::SetRecallWithTool(BlockType recallItem, BlockType recallBlockType, Vector2i mapPoint, LayerType layer) { NotBuilt("WorldController::SetRecallWithTool"); return {}; }
void WorldController::SetWiringBorder(Vector2i mapPoint) { NotBuilt("WorldController::SetWiringBorder"); }
void WorldController::SetWiringWire(Vector2i mapPoint) { NotBuilt("WorldController::SetWiringWire"); }
void WorldController::StartBlockExtraBehaviors(Vector2i mapPoint) { NotBuilt("WorldController::StartBlockExtraBehaviors"); }
void WorldController::UpdateWeatherParticleByZoom() { NotBuilt("WorldController::UpdateWeatherParticleByZoom"); }
