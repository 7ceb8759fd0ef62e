// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "world/controller/WorldController.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void WorldController::ChangeWeather(WeatherType type) { NotBuilt("WorldController::ChangeWeather"); }
void WorldController::CheckShouldActivateGroupPortal(Vector2i mapPoint) { NotBuilt("WorldController::CheckShouldActivateGroupPortal"); }
void WorldController::CreateWeatherParticle() { NotBuilt("WorldController::CreateWeatherParticle"); }
void WorldController::DestroyWeatherParticle() { NotBuilt("WorldController::DestroyWeatherParticle"); }
void WorldController::DoBlockAppearEffect(Vector2i mapPoint, BlockType type) { NotBuilt("WorldController::DoBlockAppearEffect"); }
void WorldController::DoBlockDestroyEffect(Vector2i mapPoint, BlockType destroyed) { NotBuilt("WorldController::DoBlockDestroyEffect"); }
void WorldController::DoNoobLockUpgradeEffect(Vector2i mapPoint) { NotBuilt("WorldController::DoNoobLockUpgradeEffect"); }
void WorldController::UpdateWeatherParticleByZoom() { NotBuilt("WorldController::UpdateWeatherParticleByZoom"); }
