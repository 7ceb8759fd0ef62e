// Which items can be traded, stored and converted, and how many fit in a slot.
#pragma once
#include "model/config/ItemTypes.h"
#include "model/config/rules/BlockSets.h"
#include "model/player/InventoryKey.h"

class InventoryItemBase;

namespace ConfigData {
#include "model/config/rules/Inventory.def"

// --- Trading and containers
inline bool IsBlockTradeable(BlockType type) { return !IsBlockUntradeable(type); }
bool IsAllowableItemToStorage(BlockType storage, const InventoryKey& key);
bool IsAllowableItemToDonationBox(BlockType type);
constexpr bool IsValidForBankStorage(BlockType type) { return type != BlockType::None; }
// Whether an item with this data (or null, without any) can fill a buy order in the auction house: only if as good as
// new.
bool CanItemInventoryBaseFulfillVAEOrder(const InventoryItemBase* record);

std::int16_t GetMaxItemsPerSlot(const InventoryKey& key);

// --- Conversion: a number of items of one kind becomes one of another
bool IsItemConvertible(BlockType type);
bool IsItemUsedForRandomConversion(BlockType type);
std::int32_t GetConversionRate(BlockType type);                // 0 if it can't be converted
InventoryKey GetConversionResultBySourceType(BlockType type);  // the none key for random conversions, too
}  // namespace ConfigData
