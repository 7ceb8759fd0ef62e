// The inventory's tabs and filters, and the tiers of items.
#pragma once
#include <string>
#include <vector>

#include "model/config/ItemTypes.h"
#include "model/player/InventoryKey.h"

namespace ConfigData {
InventoryMainCategoryType GetInventoryMainCategoryTypeFromSubCategory(InventorySubCategoryType subCategory);
// The filters of a tab, All first.
std::vector<InventorySubCategoryType> GetInventorySubCategoriesForMainCategory(InventoryMainCategoryType category);
InventorySubCategoryType GetInventorySubCategoryTypeByInventoryKey(const InventoryKey& key);
InventorySubCategoryType GetInventorySubCategoryTypeByInventoryKey(BlockType type, bool isSeed);
InventoryMainCategoryType GetMainCategoryFromInventoryKey(const InventoryKey& key);
bool IsBlockProp(const InventoryKey& key);  // for the recipe book's filter

// --- Tiers, as the texts of the items' file give them; empty for items without one
void InitItemTiers(const std::vector<std::string>& cells);  // records of four cells
std::string GetBlockTier(BlockType type);
}  // namespace ConfigData
