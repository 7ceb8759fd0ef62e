#include "client/view/WiringRules.h"

#include "model/config/NotificationType.h"
#include "model/player/StaticPlayer.h"
#include "model/world/MapPoints.h"
#include "model/world/World.h"

namespace {
bool KindSends(const World& world, Vector2i tile) {
    return WiringConfigData::GetMaxWiringOutputsByBlockType(world.GetBlockTypeForWiring(tile)) > 0;
}
bool KindReceives(const World& world, Vector2i tile) {
    return WiringConfigData::GetMaxWiringInputsByBlockType(world.GetBlockTypeForWiring(tile)) > 0;
}
}  // namespace

bool WiringRules::CanSend(const World& world, Vector2i tile) {
    const WiringItem* item = world.GetWiringItemData(tile);
    return item ? item->HasFreeOutputs() : KindSends(world, tile);
}

bool WiringRules::CanReceive(const World& world, Vector2i tile, Vector2i source) {
    const WiringItem* item = world.GetWiringItemData(tile);
    return item ? item->HasFreeInputs() && !Contains(item->inputs, source) : KindReceives(world, tile);
}

bool WiringRules::Feeds(const World& world, Vector2i source, Vector2i tile) {
    const WiringItem* item = world.GetWiringItemData(tile);
    return item && Contains(item->inputs, source);
}

bool WiringRules::CanTap(const World& world, Vector2i tile, const std::optional<Vector2i>& start) {
    const WiringItem* item = world.GetWiringItemData(tile);
    if (start)
        return tile == *start || Feeds(world, tile, *start) ||
               (CanReceive(world, tile, *start) && CanSend(world, *start));
    return CanSend(world, tile) ||
           (item && std::ranges::any_of(item->inputs, [&](Vector2i input) {
                return world.DoesPlayerHaveRightToModifyMapPoint(input, StaticPlayer::playerData);
            }));
}

std::optional<WiringRules::Refusal> WiringRules::WhyNot(const World& world, Vector2i from, Vector2i to) {
    using enum NotificationType;
    const WiringItem *source = world.GetWiringItemData(from), *target = world.GetWiringItemData(to);
    if (!KindSends(world, from)) return target ? Refusal{WiringNoConnection, to} : Refusal{WiringNoOutputs, from};
    if (!target && !KindReceives(world, to)) return Refusal{std::nullopt, to};
    if (target && !target->HasFreeInputs()) return Refusal{WiringNoFreeInputs, to};
    if (Feeds(world, from, to)) return Refusal{WiringAlreadyConnected, to};
    if (source && !source->HasFreeOutputs()) return Refusal{WiringNoFreeOutputs, to};
    return std::nullopt;
}
