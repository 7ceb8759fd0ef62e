// Small checks of tiles, which change nothing.
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/items/Locks.h"
#include "model/player/PlayerData.h"
#include "model/world/World.h"

using enum BlockType;

bool World::Takes(BlockType type, Vector2i p, LayerType layer) const {
    const BlockType block = GetBlockType(p);
    const bool isFree = GetBlockType(p, layer) == BlockType::None;
    switch (layer) {
        case LayerType::Background:  // replaces another one
            return IsBlockBackgroundMapPointInSuitableArea(p) && GetBlockBackgroundType(p) != type;
        case LayerType::Water: return isFree && ConfigData::CanBlockBeBehindWater(block);
        case LayerType::Wiring:
            return isFree && IsBlockWiringMapPointInSuitableArea(p) && WiringConfigData::CanBlockBeBehindWiring(block);
        case LayerType::Block: break;
    }
    return isFree && (GetBlockWaterType(p) == BlockType::None || ConfigData::CanBlockBeBehindWater(type)) &&
           (GetBlockWiringType(p) == BlockType::None || WiringConfigData::CanBlockBeBehindWiring(type));
}

bool World::IsMapPointNearEnough(Vector2i mapPoint, Vector2i playerMapPoint, int range) {
    const std::int64_t x = std::int64_t(mapPoint.x) - playerMapPoint.x, y = std::int64_t(mapPoint.y) - playerMapPoint.y;
    return std::abs(x) <= range && std::abs(y) <= range;
}

bool World::IsValidItemDropPoint(Vector2i p) const {
    if (!IsMapPointInWorld(p)) return false;
    const BlockType type = GetBlockType(p);
    const bool isPassable =
        !ConfigData::DoesBlockHaveCollider(type) || ConfigData::IsBlockHatch(type) || ConfigData::IsBlockPlatform(type);
    return type == None || (isPassable && !ConfigData::IsBlockPortal(type));
}

bool World::IsWorldScreenshotAllowed(Vector2i playerMapPoint, const PlayerData& player) const {
    if (!ContainsBlock(ScreenshotForbidden) || player.IsStaff()) return true;
    const auto small = GetLockSmallWhichLockAreaContainsMapPoint(playerMapPoint);
    const auto& world = lockWorldDataHelper;
    const bool smallAllows = !small || small->isOpen || small->DoesPlayerHaveAccessToLock(player.playerId) ||
                             small->DoesPlayerHaveMinorAccessToLock(player.playerId);
    return smallAllows && (!world || world->isOpen || HasAccess(*world, player) || HasMinorAccess(*world, player));
}

// --- Fishing: from firm ground into the water beside and below ---

bool World::IsPlayerBelowMapPointValidForFishingStart(Vector2i playerMapPoint) const {
    constexpr BlockSet tooSoft{Mushroom,         MushroomGreen,    AlienMushroom, BounceBlobGreen,
                               BounceBlobOrange, BounceBlobPurple, AirTrampoline};
    const Vector2i ground = playerMapPoint + Vector2i(0, -1);
    const BlockType type = GetBlockType(ground);
    if (ground.y < bedrockRows || !ConfigData::DoesBlockHaveCollider(type)) return false;
    if (ConfigData::GetBlockBounceForce(type) == 0) return !tooSoft.Contains(type);
    // Players can stand on blocks that only bounce sideways.
    const WorldItem item = GetWorldItemData(ground);
    return item && item->blockDirection != BlockDirection::None && item->blockDirection != BlockDirection::Up;
}

bool World::AreMapPointsValidForFishing(Vector2i playerMapPoint, Vector2i target) const {
    const Vector2i above(target.x, playerMapPoint.y);
    return std::abs(target.x - playerMapPoint.x) == 1 && playerMapPoint.y == target.y + 1 &&
           ConfigData::IsBlockFishingWater(GetBlockWaterType(target)) &&
           !ConfigData::DoesBlockHaveCollider(GetBlockType(above)) &&
           !ConfigData::IsBlockWater(GetBlockWaterType(above));
}

// --- Pictures that depend on their neighbours ---

// A tile's other sprite shows its surface, if there is nothing on it.
bool World::ShouldBLockUseAlternativeSprite(Vector2i p, LayerType layer) const {
    if (p.y >= worldSizeY - 1) return false;
    const Vector2i above = p + Vector2i(0, 1);
    const BlockType block = GetBlockType(above), water = GetBlockWaterType(above);
    if (layer == LayerType::Water && block != None && ConfigData::DoesBlockHaveCollider(block) &&
        !ConfigData::IsBlockPlatform(block) && !ConfigData::IsBlockInstakill(block))
        return false;
    if (layer == LayerType::Block && water != None && !ConfigData::IsBlockFog(water)) return false;
    const BlockType same = GetBlockType(above, layer);
    return same == None || ConfigData::ShouldBelowSpriteUseAlternativeSprite(same);
}

WaterFallAnimationType World::GetWaterFallAnimation(Vector2i p) const {
    const BlockType type = GetBlockWaterType(p);
    const bool goesOn = GetBlockWaterType(p + Vector2i(0, -1)) == type;
    if (p.y == worldSizeY - 1) return goesOn ? WaterFallAnimationType::Top : WaterFallAnimationType::Both;
    if (p.y < 1 || p.y >= worldSizeY) return WaterFallAnimationType::None;
    const BlockType above = GetBlockWaterType(p + Vector2i(0, 1));
    // It may also pour out of still water of its own kind.
    const bool hasSource = above == type || above == ConfigData::GetConnectedWaterForWaterFall(type);
    if (hasSource) return goesOn ? WaterFallAnimationType::None : WaterFallAnimationType::Bottom;
    return goesOn ? WaterFallAnimationType::Top : WaterFallAnimationType::Both;
}
