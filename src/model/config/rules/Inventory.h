// What may change hands, be stored and converted, and how much of it fits in a slot.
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
// Whether an item with this record (or without one) may fill a buy order of the auction house: it must be as new.
bool CanItemInventoryBaseFulfillVAEOrder(const InventoryItemBase* record);

std::int16_t GetMaxItemsPerSlot(const InventoryKey& key);

// --- Conversion: so many of a thing make one of another
bool IsItemConvertible(BlockType type);
bool IsItemUsedForRandomConversion(BlockType type);
std::int32_t GetConversionRate(BlockType type);                // 0 for what cannot be converted
InventoryKey GetConversionResultBySourceType(BlockType type);  // the none key also for random conversions
}  // namespace ConfigData
