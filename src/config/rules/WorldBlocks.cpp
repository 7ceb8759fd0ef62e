#include "config/rules/WorldBlocks.h"

#include "config/blocks/BlockTable.h"

using enum BlockType;

// The lookups answer the default for what is no block type; these rules then follow the default alone.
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
