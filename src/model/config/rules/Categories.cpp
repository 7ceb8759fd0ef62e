#include "model/config/rules/Categories.h"

#include "base/Numbers.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Pick.h"

using enum InventorySubCategoryType;
using Group = InventoryOrderType;

namespace {
struct SubCategories {
    InventorySubCategoryType asItem, asSeed;
};
SubCategories SubCategoriesOf(InventoryOrderType group) {
    switch (group) {
        case Group::ConsumableEvents: return {MiscQuestItems, MiscQuestItems};
        case Group::ConsumableIngredients:
        case Group::ConsumableNetherTokens:
        case Group::ConsumablePetAdventureTokens:
        case Group::ConsumableFossils:
        case Group::ConsumableFishingIngredient:
        case Group::ConsumableMiningNuggets:
        case Group::ConsumableMiningNuggetStones:
        case Group::ConsumableMiningKeys:
        case Group::ConsumableMiningTokens:
        case Group::ConsumableMiningIngredient:
        case Group::ConsumableJetRaceIngredient:
        case Group::ConsumableJetRaceCrests: return {MiscIngredients, MiscIngredients};
        case Group::ConsumablePotions:
        case Group::ConsumableNetherworldScrolls:
        case Group::ConsumableDeepNetherScrolls:
        case Group::ConsumableTreasurePouches:
        case Group::ConsumableTreasureChests:
        case Group::ConsumableTreasureKeys:
        case Group::ConsumablePresents:
        case Group::ConsumableWireworks:
        case Group::ConsumableOrbs:
        case Group::ConsumableRecalls:
        case Group::ConsumableMessages:
        case Group::ConsumableCards:
        case Group::ConsumableCardPacks:
        case Group::ConsumableCardBacks:
        case Group::ConsumableFishingLureBasicCommons:
        case Group::ConsumableFishingLureCommons:
        case Group::ConsumableFishingLureUncommons:
        case Group::ConsumableFishingLureRares:
        case Group::ConsumableMiningRepair:
        case Group::Throwables: return {MiscConsumables, MiscConsumables};
        case Group::ConsumableFish: return {MiscFishes, MiscFishes};
        case Group::ConsumableMiningGemstones: return {MiscMiningGemstones, MiscMiningGemstones};
        case Group::FAMFoodCookies:
        case Group::FAMFoodCandys:
        case Group::FAMFoodJellos:
        case Group::FAMFoodSandwiches: return {FamiliarsFood, FamiliarsFood};
        case Group::Familiars: return {FamiliarsFamiliars, FamiliarsFamiliars};
        case Group::WeaponPickaxes: return {WeaponPickaxes, WeaponPickaxes};
        case Group::WeaponSwords: return {WeaponsSwords, WeaponsSwords};
        case Group::WeaponAxes: return {WeaponsAxes, WeaponsAxes};
        case Group::WeaponHammers: return {WeaponsHammers, WeaponsHammers};
        case Group::WeaponSpears: return {WeaponsSpears, WeaponsSpears};
        case Group::WeaponGuns: return {WeaponsGuns, WeaponsGuns};
        case Group::WeaponShields:
        case Group::WeaponGenerics:
        case Group::WeaponFishing:
        case Group::WeaponMeleeHeavy:
        case Group::WeaponMeleeArcane: return {WeaponsOther, WeaponsOther};
        case Group::WearableBasic:
        case Group::WearableOveralls:
        case Group::WearableDress:
        case Group::WearableCostumes: return {WearablesOutfits, WearablesOutfits};
        case Group::WearableBackhands:
        case Group::WearableGloves:
        case Group::WearableRings: return {WearablesHandItems, WearablesHandItems};
        case Group::WearableHelmets:
        case Group::WearableHats:
        case Group::WearableHatLights:
        case Group::WearableGlasses:
        case Group::WearableMasks:
        case Group::WearableMasksLiving:
        case Group::WearableTeeth:
        case Group::WearableMoustaches:
        case Group::WearableBeards:
        case Group::WearableEarrings:
        case Group::WearableContactLenses:
        case Group::WearableMagic: return {WearablesHead, WearablesHead};
        case Group::WearableHairs: return {WearablesHair, WearablesHair};
        case Group::WearableNecks:
        case Group::WearableShirtTops:
        case Group::WearableShirtShortSleeves:
        case Group::WearableShirtLongSleeves:
        case Group::WearableHoodies:
        case Group::WearableJackets:
        case Group::WearableArmors: return {WearablesShirts, WearablesShirts};
        case Group::WearableCapesHooded:
        case Group::WearableCapes:
        case Group::WearableWings:
        case Group::WearableJetpacks:
        case Group::WearableBackDecorations:
        case Group::WearableTails: return {WearablesBackItems, WearablesBackItems};
        case Group::WearablePantsShort:
        case Group::WearablePantsLong:
        case Group::WearableSkirts:
        case Group::WearableTights: return {WearablesPantsAndSkirts, WearablesPantsAndSkirts};
        case Group::WearableShoes:
        case Group::WearableShoesSpecial: return {WearablesShoes, WearablesShoes};
        case Group::WearableMountsFlying: return {WearablesFlyingMounts, WearablesFlyingMounts};
        case Group::Seeds: return {SeedsBlocks, SeedsBlocks};
        case Group::Waters:
        case Group::WaterQuicksands: return {BlocksLiquids, SeedsLiquids};
        case Group::WaterFogs:
        case Group::BlockJellos:
        case Group::BlockNotes:
        case Group::Blocks: return {BlocksGeneric, SeedsBlocks};
        case Group::BlockBricks: return {BlocksBricks, SeedsBlocks};
        case Group::BlocksColored: return {BlocksColored, SeedsBlocks};
        case Group::BlocksFantasy: return {BlocksFantasy, SeedsBlocks};
        case Group::BlockTrapBlocks: return {BlocksTraps, SeedsBlocks};
        case Group::BlockLockParts:
        case Group::BlockLocks: return {BlocksLocks, BlocksLocks};
        case Group::BackgroundWindows: return {BackgroundsWindows, SeedsBackgrounds};
        case Group::BackgroundBricks: return {BackgroundsBricks, SeedsBackgrounds};
        case Group::Backgrounds: return {BackgroundsGeneric, SeedsBackgrounds};
        case Group::BlockChairs:
        case Group::BlockTables: return {PropsFurniture, SeedsProps};
        case Group::BlockPortals: return {PropsPortals, SeedsProps};
        case Group::BlockStorages:
        case Group::BlockSigns:
        case Group::BlockPropsFunctionals:
        case Group::BlockPropsSound:
        case Group::BlockWiringTriggers: return {PropsFunctional, SeedsProps};
        case Group::BlockFences:
        case Group::BlockPropsDecorations:
        case Group::BlockPlatforms: return {PropsGeneric, SeedsProps};
        case Group::BlockDoors:
        case Group::BlockHatches:
        case Group::BlockBattleBarriers: return {PropsDoors, SeedsProps};
        case Group::BlockLights: return {PropsLights, SeedsProps};
        case Group::BlockVegetations: return {PropsVegetation, SeedsProps};
        case Group::BlockPlatformTraps:
        case Group::BlockTrapProps: return {PropsTraps, SeedsProps};
        case Group::BlockMedals:
        case Group::BlockFossils:
        case Group::BlockGraffiti:
        case Group::BlockButterflyCommons:
        case Group::BlockButterflyUncommons:
        case Group::BlockButterflyRares:
        case Group::BlockButterflyUltraRares:
        case Group::BlockButterflyLegendaries: return {PropsSpecial, PropsSpecial};
        case Group::WiringLogicGates: return {MiscWiringGates, MiscWiringGates};
        case Group::ShardCommons:
        case Group::ShardUncommons:
        case Group::ShardRares:
        case Group::ShardUltraRares:
        case Group::ShardLegendaries: return {All, All};
        case Group::BlueprintOrbs:
        case Group::BlueprintSwords:
        case Group::BlueprintHats:
        case Group::BlueprintMasks:
        case Group::BlueprintGloves:
        case Group::BlueprintNecks:
        case Group::BlueprintCapes:
        case Group::BlueprintWings:
        case Group::BlueprintJetpacks:
        case Group::BlueprintChassisMountFlying:
        case Group::BlueprintShirts:
        case Group::BleprintOveralls:
        case Group::BlueprintPants:
        case Group::BlueprintShoes: return {MiscBlueprints, MiscBlueprints};
        default: return {All, InventorySubCategoryType::SeedsBlocks};
    }
}

// The tabs in order, each with its first and last filter.
struct Tab {
    InventoryMainCategoryType category;
    InventorySubCategoryType first, last;
};
constexpr Tab tabs[] = {{InventoryMainCategoryType::Blocks, BlocksGeneric, BlocksLocks},
                        {InventoryMainCategoryType::Backgrounds, BackgroundsGeneric, BackgroundsWindows},
                        {InventoryMainCategoryType::Props, PropsGeneric, PropsSpecial},
                        {InventoryMainCategoryType::Wearables, WearablesHair, WearablesFlyingMounts},
                        {InventoryMainCategoryType::Weapons, WeaponPickaxes, WeaponsOther},
                        {InventoryMainCategoryType::Familiars, FamiliarsFood, FamiliarsFamiliars},
                        {InventoryMainCategoryType::Seeds, SeedsBlocks, SeedsLiquids},
                        {InventoryMainCategoryType::Misc, MiscConsumables, MiscWiringGates}};

std::unordered_map<BlockType, std::string> tiers;
}  // namespace

InventoryMainCategoryType ConfigData::GetInventoryMainCategoryTypeFromSubCategory(
    InventorySubCategoryType subCategory) {
    for (const Tab& tab : tabs)
        if (tab.first <= subCategory && subCategory <= tab.last) return tab.category;
    return InventoryMainCategoryType::Misc;
}

std::vector<InventorySubCategoryType> ConfigData::GetInventorySubCategoriesForMainCategory(
    InventoryMainCategoryType category) {
    std::vector<InventorySubCategoryType> filters{All};
    for (const Tab& tab : tabs)
        if (tab.category == category)
            for (int filter = int(tab.first); filter <= int(tab.last); filter++)
                filters.push_back(InventorySubCategoryType(filter));
    return filters;
}

InventorySubCategoryType ConfigData::GetInventorySubCategoryTypeByInventoryKey(const InventoryKey& key) {
    return GetInventorySubCategoryTypeByInventoryKey(key.blockType, key.itemType == InventoryItemType::Seed);
}

InventorySubCategoryType ConfigData::GetInventorySubCategoryTypeByInventoryKey(BlockType type, bool isSeed) {
    const SubCategories found = SubCategoriesOf(GetInventoryOrderType(type));
    if (found.asItem == All && found.asSeed != All) {
        if (type == BlockType::Fertilizer || type == BlockType::FertilizerLarge) return MiscFertilizers;
        if (type == BlockType::PotionInstantGrowth) return MiscConsumables;
    }
    return isSeed ? found.asSeed : found.asItem;
}

InventoryMainCategoryType ConfigData::GetMainCategoryFromInventoryKey(const InventoryKey& key) {
    if (key.itemType == InventoryItemType::Shard) return InventoryMainCategoryType::Shards;
    return GetInventoryMainCategoryTypeFromSubCategory(GetInventorySubCategoryTypeByInventoryKey(key));
}

bool ConfigData::IsBlockProp(const InventoryKey& key) {
    using enum BlockSortingLayerType;
    return blocksAreInited && (GetMainCategoryFromInventoryKey(key) == InventoryMainCategoryType::Props ||
                               IsOneOf(GetBlockSortingLayerType(key.blockType),
                                       {Props, PropsShadow, PropsShadowWithAlpha, PropsWithAlpha, PropsWithLight}));
}

void ConfigData::InitItemTiers(const std::vector<std::string>& cells) {
    tiers.clear();
    for (std::size_t i = 0; i + 3 < cells.size(); i += 4)
        if (const auto type = ParseInt32(cells[i]); type && !cells[i + 3].empty())
            tiers[BlockType(*type)] = cells[i + 3];
}

std::string ConfigData::GetBlockTier(BlockType type) {
    const auto tier = tiers.find(type);
    return tier == tiers.end() ? "" : tier->second;
}
