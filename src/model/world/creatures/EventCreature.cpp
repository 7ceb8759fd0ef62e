#include "model/world/creatures/EventCreature.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "model/config/Avatar.h"
#include "model/world/PositionConversions.h"

using enum WorldRandomEventType;
using namespace ConfigData;

const EventCreatureKind* EventCreatureKind::Of(WorldRandomEventType event) {
    static constexpr EventCreatureKind kinds[] = {
        {HalloweenSpirits, spiritMoveSpeed, {0, 0}},       {XmasSnowflakes, snowflakeFallSpeed, {0, -1}},
        {ValentinesDay, floatingHeartAscendSpeed, {0, 1}}, {ChineseNewYear, chineseNewYearLanternAscendSpeed, {0, 1}},
        {SuperHero, blueParticleVelocity, {1, 0}},         {EasterEggHunt, 0, {0, 0}}};
    const auto* found = std::ranges::find(kinds, event, &EventCreatureKind::event);
    return found == std::end(kinds) ? nullptr : found;
}

EventCreature::EventCreature(WorldRandomEventType event, Vector2 place, int direction)
    : place(place), facesRight(direction >= 0), kind(EventCreatureKind::Of(event)) {
    if (kind) way = {float(kind->way.x * (direction < 0 ? -1 : 1)), float(kind->way.y)};
}

void EventCreature::Follow(const std::vector<Vector2i>& points) {
    const bool isIdle = HasArrived();
    for (const Vector2i p : points) path.push_back({tileSize * float(p.x), tileSize * float(p.y)});
    PassPoints();
    if (!isIdle || HasArrived()) return;
    const Vector2 ahead = path[next] - place;
    heading = std::atan2(ahead.y, ahead.x);
}

void EventCreature::PassPoints() {
    constexpr float nearEnough = 0.15f;
    while (!HasArrived() && (path[next] - place).Length() <= nearEnough) next++;
}

// In small steps, so that it turns the same at all frame rates.
void EventCreature::Step(float seconds) {
    if (!kind) return;
    if (kind->event != HalloweenSpirits) {
        place = place + way * (kind->speed * seconds);
        return;
    }
    constexpr float longestStep = 1 / 30.0f, longestTime = 180;
    for (float left = std::min(seconds, longestTime); left > 0; left -= longestStep) Steer(std::min(left, longestStep));
}

void EventCreature::Steer(float seconds) {
    PassPoints();
    if (HasArrived()) return;
    const Vector2 ahead = path[next] - place;
    const float turn = std::remainder(std::atan2(ahead.y, ahead.x) - heading, 2 * std::numbers::pi_v<float>);
    heading += turn * std::min(1.0f, spiritRotationSpeed * seconds);
    facesRight = ahead.x >= 0;
    place = place + Vector2{std::cos(heading), std::sin(heading)} * (kind->speed * seconds);
}

bool EventCreature::HasLeft(Vector2i worldSize) const {
    const Vector2i p = PositionConversions::ConvertWorldPointToMapPoint(place);
    return p.x < -1 || p.y < -1 || p.x > worldSize.x || p.y > worldSize.y;
}
