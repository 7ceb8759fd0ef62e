#include "model/config/rules/WorldBlocks.h"

#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/items/Doors.h"
#include "model/world/World.h"

using enum BlockType;

// For numbers outside the table, lookups return the default; the rules below then only look at that default.
static bool HasRow(BlockType type) {
    return ConfigData::blocksAreInited && std::uint32_t(type) < std::uint32_t(blockTypeCount);
}

bool ConfigData::DoesBlockCauseDeathByCollider(BlockType type) {
    if (!HasRow(type)) return doesBlockHaveCollider.byDefault;
    return DoesBlockHaveCollider(type) && !IsBlockColliderOneWay(type) && !IsBlockInstakill(type) &&
           !IsBlockHatch(type);
}

bool ConfigData::ShouldHandleLikeNoneBlockInPlayerPositionChecks(BlockType type) {
    if (blocksAreInited && type == EntrancePortal) return true;
    if (!HasRow(type)) return !doesBlockHaveCollider.byDefault;
    return !DoesBlockHaveCollider(type) || IsBlockInstakill(type) || IsBlockOpenAfterTouchDelay(type) ||
           IsBlockDisappearingBlock(type) || IsBlockBattleBarrier(type);
}

bool ConfigData::CanSitDownWhenWearingShoes(BlockType shoes) {
    return !IsLargeSuit(shoes) && shoes != PantsJorogumo && shoes != PantsSeaHag;
}

bool ConfigData::IsDefaultLogicBlock(BlockType type) {
    switch (GetBlockTypeInventoryItemType(type)) {
        case InventoryItemType::Block:
            return type != EntrancePortal && !IsBlockPlatform(type) && !IsBlockTrap(type) && !IsBlockInstakill(type) &&
                   !CanSitDownToBlock(type) && !IsBlockSimilarThanBed(type) && !IsBlockSimilarThanBathTube(type) &&
                   !IsBlockBattleBarrier(type) && !IsBlockDisappearingBlock(type) && !IsBlockTrampolin(type);
        case InventoryItemType::BlockWater: return !IsBlockWater(type);
        default: return true;
    }
}

bool ConfigData::CanPlayerPickCollectableFromBlock(BlockType type) {
    if (!HasRow(type)) return !doesBlockHaveCollider.byDefault;
    return !DoesBlockHaveCollider(type) || IsBlockColliderOneWay(type);
}

bool ConfigData::CanPlayerPickCollectableFromMapPoint(const World& world, Vector2i mapPoint, bool isPlayerVip,
                                                      const PlayerData* playerData) {
    const BlockType type = world.GetBlockType(mapPoint);
    if (!IsAnyDoor(type)) return CanPlayerPickCollectableFromBlock(type);
    if (IsVIPDoor(type)) return isPlayerVip;
    if (IsBlockHatch(type)) return true;
    if (world.DoesPlayerHaveRightToModifyItemData(mapPoint, playerData)) return true;
    const bool hasGuestList =
        IsLevelVIPDoor(type) || IsClanDoor(type) || IsClanFactionDarkDoor(type) || IsClanFactionLightDoor(type);
    return hasGuestList && world.DoesPlayerHaveRightToAccessDoor(mapPoint, playerData);
}

bool ConfigData::IsCollectableBlockedByColliderBlock(const World& world, Vector2i mapPoint) {
    const BlockType type = world.GetBlockType(mapPoint);
    if (!IsAnyDoor(type)) return !CanPlayerPickCollectableFromBlock(type);
    const auto* door = As<IDoor>(world.GetWorldItemData(mapPoint));
    const bool hasGuestList = IsBlockHatch(type) || IsLevelVIPDoor(type) || IsClanDoor(type) ||
                              IsClanFactionDarkDoor(type) || IsClanFactionLightDoor(type);
    return !hasGuestList && door && door->isLocked;
}
