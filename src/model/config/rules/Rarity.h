// How rare an item is.
#pragma once
#include "model/config/ItemTypes.h"
#include "model/config/rules/BlockSets.h"
#include "model/player/InventoryKey.h"

namespace ConfigData {
#include "model/config/rules/Prizes.def"

// An item's only rarity, from the first rule that applies to it.
ItemRollValuation GetGenericItemRarity(const InventoryKey& key);

// --- By families; None for what doesn't belong to one
ItemRollValuation GetButterflyRarity(const InventoryKey& key);
bool IsNocturnalButterfly(BlockType type);
ItemRollValuation GetMiningIngredientRarity(const InventoryKey& key);
ItemRollValuation GetTreasureItemRarity(BlockType type);
ItemRollValuation GetJetRaceRouletteItemRarity(BlockType type);
bool IsBlockJetRaceRoulettePrize(BlockType type);
ItemRollValuation GetRediDoreShopItemRarity(BlockType type);

inline bool IsBlockDailyBonusRollMainPrize(BlockType type) {
    return IsBlockDailyBonusRollMainPrizeRegular(type) || IsBlockDailyBonusRollMainPrizeVIP(type);
}
ItemRollValuation GetDailyBonusRollMainPrizeRarity(BlockType type);

// For items of boosters that are no longer sold; END_OF_ENUM for everything else.
ItemRollValuation GetBlockExpiredBoosterItemRarity(BlockType type);
bool IsBlockExpiredBoosterItem(BlockType type);
}  // namespace ConfigData
