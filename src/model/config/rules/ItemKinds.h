// Which family an item belongs to, and what can be done with it.
#pragma once
#include "model/config/ItemTypes.h"
#include "model/config/rules/BlockSets.h"
#include "model/player/SelectedTool.h"

namespace ConfigData {
#include "model/config/rules/ItemKinds.def"

bool IsBlockButterfly(BlockType type);
bool IsBlockFamiliar(BlockType type);

// The durability of a new pickaxe; 0 for everything else.
std::int32_t GetBlockDurability(BlockType type);
bool CanConsumableBeConsumed(BlockType type);
// What selecting the item activates.
SelectedTool GetSelectedToolByInventoryItemType(InventoryItemType itemType, BlockType type);
}  // namespace ConfigData
