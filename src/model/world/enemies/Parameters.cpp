#include "model/world/enemies/Parameters.h"

#include <algorithm>
#include <optional>

using Does = AIBehaviorType;
using enum EnemyParameter;

namespace {
struct Order {
    Does behavior;
    EnemyParameter names[20];
    int leftOut = -1;      // the one missing in lists that are one too short
    std::size_t once = 0;  // how many first ones appear once; the others have a value for each volley
};
constexpr Order orders[] = {
    {Does::PingPong, {SpeedX, SpeedY}},
    {Does::Walk, {SpeedX}},
    {Does::StandAndGuard, {Range, Rest}},
    {Does::Charge, {SpeedX, GoalX, Wait, Braking}},
    {Does::ChargeThrough, {SpeedX, Wait, Length}},
    {Does::AimingSpellCaster, {Range, Interval, ShotSpeed, ShotLifetime, Shot, ShotX, ShotY}},
    {Does::HorizontalShooter, {ShotSpeed, Interval, ShotWait, Shot}, 2},
    {Does::ProjectileColliding, {SpeedX, SpeedY, Unused, Wait}},
    {Does::ProjectileNonColliding, {SpeedX, SpeedY, Lifetime}},
    {Does::ProjectileNonCollidingCurve, {SpeedX, SpeedY, Lifetime, Turn}},
    {Does::Patrol, {SpeedX, Walks, Pauses, Sight, Range, Rest}},
    {Does::MultiSpellCaster,
     {Range, ShotSpeed, ShotTurn, Interval, ShotLifetime, Count, Angle, Spread, ShotX, ShotY, Shot}},
    {Does::GuardHomingNonColliding, {Speed, HomeX, HomeY, Range, Farthest}},
    {Does::AimingMultiSpellCaster,
     {Range, Interval, ShotSpeed, ShotLifetime, ShotTurn, Count, Spread, Angle, ShotX, ShotY, Shot}},
    {Does::PingPongShooter,
     {SpeedX, SpeedY, Duration, Unused, ShotSpeed, Angle, Interval, ShotLifetime, Count, Unused, Spread, ShotWait,
      ShotX, ShotY, Shot},
     -1,
     4},
    {Does::DyingStationary, {Duration}},
    {Does::HorizontalMultiShooter, {Unused, ShotSpeed, Interval, ShotWait, ShotX, ShotY, Shot}, -1, 1},
    {Does::Idle, {Duration}},
    {Does::TravelAir, {SpeedX, SpeedY, Length, Wait}},
    {Does::TravelGround, {SpeedX, Length, Wait}},
    {Does::ProjectileCollidingGravity, {SpeedX, SpeedY, Unused, Gravity}, 2},
    {Does::AngleMultiShooter,
     {Unused, ShotSpeed, ShotFastest, Angle, Scatter, ShotLifetime, Unused, Interval, ShotX, ShotY, Shot},
     -1,
     1},
    {Does::Stomp, {SpeedX, SpeedY, Wait, Count, ShotSpeed, Spread, Shot}},
    {Does::HorizontalShooterGuard, {ShotSpeed, Interval, Range, RangeUpwards, Unused, Unused, Unused, Shot}},
    {Does::ProjectileHoming, {Speed, Lifetime, HomesFor, TurnDegrees}},
    {Does::NetherBossWraithLemniscateBehavior,
     {Period, HomeX,     HomeY,        Range, Unused, Wait, SpeedsUpFor, Shot,   Count,   Interval,
      Spread, ShotSpeed, ShotLifetime, ShotX, ShotY,  Tilt, Width,       Height, IsRound, Ends}},
    {Does::HideAndSpawn, {Sight, Unused, Range}},
    {Does::Summoner, {Range, Interval, Shot, Unused, Count, Scatter}},
    {Does::FireOnce, {ShotWait, Rest, ShotSpeed, ShotLifetime, Shot, Unused, ShotX, ShotY}},
    {Does::Ambush, {Sight, Requirement, Duration, Unused, Nearest, Farthest}},
    {Does::TravelToPlayer, {Speed, Wait, Length}},
};

struct Found {
    const Order* order;
    std::size_t place;
};
std::optional<Found> Find(Does behavior, EnemyParameter name) {
    const auto* order = std::ranges::find(orders, behavior, &Order::behavior);
    if (order == std::end(orders)) return std::nullopt;
    const auto* found = std::ranges::find(order->names, name);
    if (found == std::end(order->names)) return std::nullopt;
    return Found{order, std::size_t(found - order->names)};
}
std::size_t LengthOf(const Order& order) {
    std::size_t length = std::size(order.names);
    while (length > 0 && order.names[length - 1] == Unused) length--;
    return length;
}

std::optional<std::size_t> PlaceIn(const std::vector<float>& list, Does behavior, EnemyParameter name,
                                   std::size_t volley) {
    const auto found = Find(behavior, name);
    if (!found) return std::nullopt;
    const auto& [order, named] = *found;
    std::size_t place = named;
    if (order->leftOut >= 0 && list.size() + 1 == LengthOf(*order)) {
        if (int(named) == order->leftOut) return std::nullopt;
        if (int(named) > order->leftOut) place--;
    }
    if (order->once > 0 && named >= order->once)
        place = order->once + (named - order->once) * VolleysIn(behavior, list) + volley;
    return place < list.size() ? std::optional(place) : std::nullopt;
}
}  // namespace

bool Has(AIBehaviorType behavior, EnemyParameter name) { return Find(behavior, name).has_value(); }

float Value(AIBehaviorType behavior, const std::vector<float>& list, EnemyParameter name, float otherwise,
            std::size_t volley) {
    const auto place = PlaceIn(list, behavior, name, volley);
    return place ? list[*place] : otherwise;
}
void SetValue(AIBehaviorType behavior, std::vector<float>& list, EnemyParameter name, float value) {
    if (const auto place = PlaceIn(list, behavior, name, 0)) list[*place] = value;
}

std::size_t VolleysIn(AIBehaviorType behavior, const std::vector<float>& list) {
    const auto shot = Find(behavior, Shot);
    if (!shot) return 0;
    const std::size_t once = shot->order->once;
    if (once == 0) return 1;
    return list.size() < once ? 0 : (list.size() - once) / (LengthOf(*shot->order) - once);
}
