// What crafting stations and machines make, from which ingredients, for how many gems and in how many hours. Filled
// from the designers' tables.
#pragma once
#include <string>
#include <vector>

#include "model/data/OrderedMap.h"
#include "model/player/InventoryKey.h"

class PlayerData;
enum class FTUESoldItemID : std::int32_t;

struct RequiredIngredient {
    BlockType blockType = BlockType::None;
    std::int32_t requiredAmount = 0;
};

struct RequiredItem {
    InventoryKey itemType;
    std::int32_t requiredAmount = 0;
};

// Whether a crafted item fits into the inventory: ingredients that are used up free their slot, but a full stack of the
// item itself doesn't take any more.
bool HasRoomFor(const PlayerData& player, InventoryKey made, const std::vector<RequiredItem>& usedUp, int amount = 1);

// Gear, mounts and upgrades.
struct Recipe {
    std::string title;                                // in the player's language; upgrades have none
    BlockType upgradableBlockType = BlockType::None;  // upgrades only
    BlockType resultBlockType = BlockType::None;
    std::int32_t gemsAmount = 0;
    FTUESoldItemID ftueSoldItemID{};  // new players can get it once for free
    std::vector<RequiredIngredient> requiredIngredients;

    std::int32_t GetGemsAmount(const PlayerData* player) const;
    std::vector<RequiredItem> UsedUp() const;  // including the upgraded item
};
using RecipeTable = OrderedMap<BlockType, Recipe>;

// By what is made:
namespace FishingGears {
inline RecipeTable fishingGears;
inline const Recipe* GetFishingGear(BlockType result) { return fishingGears.Find(result); }
}  // namespace FishingGears
namespace MiningGears {
inline RecipeTable miningGears;
}  // namespace MiningGears
namespace FlyingMounts {
inline RecipeTable flyingMounts;
}  // namespace FlyingMounts

// By what is upgraded:
namespace FishingRodUpgrades {
inline RecipeTable fishingRodUpgrades;
}  // namespace FishingRodUpgrades
namespace MiningPickaxeUpgrades {
inline RecipeTable miningPickaxeUpgrades;
inline const Recipe* GetMiningPickaxeUpgrade(BlockType upgradable) { return miningPickaxeUpgrades.Find(upgradable); }
}  // namespace MiningPickaxeUpgrades

struct PotionData {
    BlockType resultBlockType = BlockType::None;
    std::int16_t craftTimeInHours = 0;
    std::int16_t levelRequirement = 0;       // to drink it
    std::int16_t buffDurationInSeconds = 0;  // 0: it acts at once
    bool isCraftable = false;
    std::vector<RequiredItem> itemRequirements;

    // The effect's name in the player's record; the potion for plants has none.
    BlockType GetBuffType() const {
        return resultBlockType == BlockType::PotionInstantGrowth ? BlockType::None : resultBlockType;
    }
};
namespace PotionDatas {
inline OrderedMap<BlockType, PotionData> potions;
inline const PotionData* GetPotionData(BlockType potion) { return potions.Find(potion); }
}  // namespace PotionDatas

struct FamiliarFoodData {
    BlockType resultBlockType = BlockType::None;
    std::int32_t craftTimeInHours = 0;
    std::int32_t instantBuyPrice = 0;  // in addition to the price of the time
    std::vector<RequiredItem> itemRequirements;

    std::int32_t GetInstantBuyPriceWithTimeAdded() const;
};
namespace FamiliarFoodDatas {
inline OrderedMap<BlockType, FamiliarFoodData> familiarFoods;
inline const FamiliarFoodData* GetFamiliarFoodData(BlockType food) { return familiarFoods.Find(food); }
}  // namespace FamiliarFoodDatas
