// The mark where a hidden enemy appears. It stays there even if the enemy moves on.
#include "client/looks/Series.h"
#include "client/ui/framework/FloatingUIElementUtility.h"
#include "client/ui/hud/NotificationController.h"
#include "engine/scene/Clock.h"
#include "features/enemies/Enemies.h"
#include "features/enemies/EnemyActor.h"

namespace {
constexpr float picturesPerSecond = 12;

const std::vector<const Sprite*>& Pictures() {
    static const std::vector<const Sprite*> pictures = FindSeries("effects/ambush");
    return pictures;
}
}  // namespace

void AIEnemySpawnEffectAnimation::Activate(AIEnemySceneActorBase* enemy) {
    constexpr Vector2 above{0, 0.3f};
    age = 0;
    node->SetPosition(enemy->Middle() + above);
}
void AIEnemySpawnEffectAnimation::Update() {
    if (age < 0) return;
    age += Clock::deltaTime;
    if (age * picturesPerSecond >= float(Pictures().size())) age = -1;
}
void AIEnemySpawnEffectAnimation::Draw(DrawList& list, const Camera&) {
    if (age < 0 || Pictures().empty()) return;
    const auto now = std::min(std::size_t(age * picturesPerSecond), Pictures().size() - 1);
    const float zoom = FloatingUIElementUtility::GetTextZoomScale(FloatTextTypes::AIEnemySpawnEffectAnimation);
    list.Add(*Pictures()[now], node->Position().XY(), {NotificationController::sortingLayer}, {.scale = {zoom, zoom}});
}
