// When traps can work, the beams of those that hurt from a distance, and the range of sensors.
#include "model/config/rules/Traps.h"

#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/items/Doors.h"
#include "model/items/Wiring.h"
#include "model/requests/ItemRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/world/Directions.h"
#include "model/world/World.h"
#include "model/world/WorldPresenter.h"

using enum BlockType;

namespace {
bool IsOpenBarrier(const WorldItem& item) {
    const auto* block = As<IDisappearingBlock>(item);
    const auto* barrier = As<IBattleBarrier>(item);
    return (block && block->isOpen) || (barrier && barrier->isOpen);
}
}  // namespace

void World::CheckShouldSetTrapActivatedTicks(Vector2i p) {
    if (auto* trap = As<ITrap>(GetWorldItemData(p))) trap->activatedTicks = BrindleTime::Get().ticks;
}

// The tile in front of a trap must be open.
bool World::CheckShouldTrapBeOnByWiring(Vector2i p) {
    const WorldItem trap = GetWorldItemData(p);
    if (!trap) return false;
    if (ConfigData::IsBlockDamageBeamTrap(trap->blockType)) return !CheckDamageBeamByStartPoint(p).empty();
    const Vector2i front = p + StepTo(trap->blockDirection);
    const BlockType type = GetBlockType(front);
    return IsMapPointInWorld(front) &&
           (type == None || !ConfigData::DoesBlockHaveCollider(type) || IsOpenBarrier(GetWorldItemData(front)) ||
            (ConfigData::IsBlockPlatform(type) && trap->blockDirection != BlockDirection::Down));
}

bool World::CheckShouldTrapBeOn(Vector2i p, bool doNotSendAnything) {
    if (CheckShouldTrapBeOnByWiring(p)) return true;
    const WorldItem trap = GetWorldItemData(p);
    if (!trap || GetWiringItemData(p)) return false;
    trap->SetAnimationOff();
    if (!doNotSendAnything) {
        presenter.DeactivateSpriteAnimation(p);
        OutgoingMessages::SendWorldItemUpdateMessage(p, *trap, ConfigData::GetToolUsableForBlock(trap->blockType));
    }
    return false;
}

// --- Beams ---

std::vector<Vector2i> World::CheckDamageBeamByStartPoint(Vector2i p) {
    const WorldItem trap = GetWorldItemData(p);
    if (!trap || !ConfigData::IsBlockDamageBeamTrap(trap->blockType)) return {};
    const Vector2i step = StepTo(trap->blockDirection);
    std::vector<Vector2i> tiles;
    // The alien trap also burns its own tile.
    Vector2i tile = trap->blockType == AlienLaserTrap ? p : p + step;
    const auto passes = [&](BlockType type) {
        return type == None || ConfigData::CanBlockBeDamageBeam(type) || IsOpenBarrier(GetWorldItemData(tile));
    };
    while (step != Vector2i() && IsMapPointInWorld(tile) && passes(GetBlockType(tile))) {
        tiles.push_back(tile);
        tile = tile + step;
    }
    const auto known = std::ranges::find(damageBeams, trap->itemId, &DamageBeam::itemId);
    if (known != damageBeams.end())
        known->tiles = tiles;
    else if (!tiles.empty())
        damageBeams.push_back({trap->itemId, trap->blockType, tiles});
    return tiles;
}

std::vector<Vector2i> World::RemoveDamageBeamByItemID(int itemId) {
    const auto beam = std::ranges::find(damageBeams, itemId, &DamageBeam::itemId);
    if (beam == damageBeams.end()) return {};
    const std::vector<Vector2i> tiles = std::move(beam->tiles);
    damageBeams.erase(beam);
    return tiles;
}

void World::SetDamageBeamActive(int itemId, bool isActive) {
    const auto beam = std::ranges::find(damageBeams, itemId, &DamageBeam::itemId);
    if (beam != damageBeams.end()) beam->isActive = isActive;
}

BlockType World::GetActiveDamageBeamBlockType(Vector2i p) const {
    for (const DamageBeam& beam : damageBeams)
        if (beam.isActive && std::ranges::find(beam.tiles, p) != beam.tiles.end()) return beam.blockType;
    return None;
}

// --- Sensors ---

std::vector<int> World::GetProximitySensorIDs(Vector2i p) const {
    std::vector<int> ids;
    for (const Vector2i sensor : GetMapPointsOfBlockType(WiringTriggerProximitySensor))
        if (IsMapPointNearEnough(sensor, p, WiringConfigData::GetProximitySensorDistance(WiringTriggerProximitySensor)))
            if (const WorldItem item = GetWorldItemData(sensor)) ids.push_back(item->itemId);
    return ids;
}
