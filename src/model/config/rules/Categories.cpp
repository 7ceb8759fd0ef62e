#include "model/config/rules/Categories.h"

#include <algorithm>

#include "base/Numbers.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Pick.h"

using enum InventorySubCategoryType;
using Group = InventoryOrderType;

namespace {
struct SubCategories {
    InventorySubCategoryType asItem, asSeed;
    std::initializer_list<Group> groups = {};
};
constexpr SubCategories subCategories[] = {
    {MiscQuestItems, MiscQuestItems, {Group::ConsumableEvents}},
    {MiscIngredients,
     MiscIngredients,
     {Group::ConsumableIngredients, Group::ConsumableNetherTokens, Group::ConsumablePetAdventureTokens,
      Group::ConsumableFossils, Group::ConsumableFishingIngredient, Group::ConsumableMiningNuggets,
      Group::ConsumableMiningNuggetStones, Group::ConsumableMiningKeys, Group::ConsumableMiningTokens,
      Group::ConsumableMiningIngredient, Group::ConsumableJetRaceIngredient, Group::ConsumableJetRaceCrests}},
    {MiscConsumables,
     MiscConsumables,
     {Group::ConsumablePotions,
      Group::ConsumableNetherworldScrolls,
      Group::ConsumableDeepNetherScrolls,
      Group::ConsumableTreasurePouches,
      Group::ConsumableTreasureChests,
      Group::ConsumableTreasureKeys,
      Group::ConsumablePresents,
      Group::ConsumableWireworks,
      Group::ConsumableOrbs,
      Group::ConsumableRecalls,
      Group::ConsumableMessages,
      Group::ConsumableCards,
      Group::ConsumableCardPacks,
      Group::ConsumableCardBacks,
      Group::ConsumableFishingLureBasicCommons,
      Group::ConsumableFishingLureCommons,
      Group::ConsumableFishingLureUncommons,
      Group::ConsumableFishingLureRares,
      Group::ConsumableMiningRepair,
      Group::Throwables}},
    {MiscFishes, MiscFishes, {Group::ConsumableFish}},
    {MiscMiningGemstones, MiscMiningGemstones, {Group::ConsumableMiningGemstones}},
    {FamiliarsFood,
     FamiliarsFood,
     {Group::FAMFoodCookies, Group::FAMFoodCandys, Group::FAMFoodJellos, Group::FAMFoodSandwiches}},
    {FamiliarsFamiliars, FamiliarsFamiliars, {Group::Familiars}},
    {WeaponPickaxes, WeaponPickaxes, {Group::WeaponPickaxes}},
    {WeaponsSwords, WeaponsSwords, {Group::WeaponSwords}},
    {WeaponsAxes, WeaponsAxes, {Group::WeaponAxes}},
    {WeaponsHammers, WeaponsHammers, {Group::WeaponHammers}},
    {WeaponsSpears, WeaponsSpears, {Group::WeaponSpears}},
    {WeaponsGuns, WeaponsGuns, {Group::WeaponGuns}},
    {WeaponsOther,
     WeaponsOther,
     {Group::WeaponShields, Group::WeaponGenerics, Group::WeaponFishing, Group::WeaponMeleeHeavy,
      Group::WeaponMeleeArcane}},
    {WearablesOutfits,
     WearablesOutfits,
     {Group::WearableBasic, Group::WearableOveralls, Group::WearableDress, Group::WearableCostumes}},
    {WearablesHandItems, WearablesHandItems, {Group::WearableBackhands, Group::WearableGloves, Group::WearableRings}},
    {WearablesHead,
     WearablesHead,
     {Group::WearableHelmets, Group::WearableHats, Group::WearableHatLights, Group::WearableGlasses,
      Group::WearableMasks, Group::WearableMasksLiving, Group::WearableTeeth, Group::WearableMoustaches,
      Group::WearableBeards, Group::WearableEarrings, Group::WearableContactLenses, Group::WearableMagic}},
    {WearablesHair, WearablesHair, {Group::WearableHairs}},
    {WearablesShirts,
     WearablesShirts,
     {Group::WearableNecks, Group::WearableShirtTops, Group::WearableShirtShortSleeves, Group::WearableShirtLongSleeves,
      Group::WearableHoodies, Group::WearableJackets, Group::WearableArmors}},
    {WearablesBackItems,
     WearablesBackItems,
     {Group::WearableCapesHooded, Group::WearableCapes, Group::WearableWings, Group::WearableJetpacks,
      Group::WearableBackDecorations, Group::WearableTails}},
    {WearablesPantsAndSkirts,
     WearablesPantsAndSkirts,
     {Group::WearablePantsShort, Group::WearablePantsLong, Group::WearableSkirts, Group::WearableTights}},
    {WearablesShoes, WearablesShoes, {Group::WearableShoes, Group::WearableShoesSpecial}},
    {WearablesFlyingMounts, WearablesFlyingMounts, {Group::WearableMountsFlying}},
    {SeedsBlocks, SeedsBlocks, {Group::Seeds}},
    {BlocksLiquids, SeedsLiquids, {Group::Waters, Group::WaterQuicksands}},
    {BlocksGeneric, SeedsBlocks, {Group::WaterFogs, Group::BlockJellos, Group::BlockNotes, Group::Blocks}},
    {BlocksBricks, SeedsBlocks, {Group::BlockBricks}},
    {BlocksColored, SeedsBlocks, {Group::BlocksColored}},
    {BlocksFantasy, SeedsBlocks, {Group::BlocksFantasy}},
    {BlocksTraps, SeedsBlocks, {Group::BlockTrapBlocks}},
    {BlocksLocks, BlocksLocks, {Group::BlockLockParts, Group::BlockLocks}},
    {BackgroundsWindows, SeedsBackgrounds, {Group::BackgroundWindows}},
    {BackgroundsBricks, SeedsBackgrounds, {Group::BackgroundBricks}},
    {BackgroundsGeneric, SeedsBackgrounds, {Group::Backgrounds}},
    {PropsFurniture, SeedsProps, {Group::BlockChairs, Group::BlockTables}},
    {PropsPortals, SeedsProps, {Group::BlockPortals}},
    {PropsFunctional,
     SeedsProps,
     {Group::BlockStorages, Group::BlockSigns, Group::BlockPropsFunctionals, Group::BlockPropsSound,
      Group::BlockWiringTriggers}},
    {PropsGeneric, SeedsProps, {Group::BlockFences, Group::BlockPropsDecorations, Group::BlockPlatforms}},
    {PropsDoors, SeedsProps, {Group::BlockDoors, Group::BlockHatches, Group::BlockBattleBarriers}},
    {PropsLights, SeedsProps, {Group::BlockLights}},
    {PropsVegetation, SeedsProps, {Group::BlockVegetations}},
    {PropsTraps, SeedsProps, {Group::BlockPlatformTraps, Group::BlockTrapProps}},
    {PropsSpecial,
     PropsSpecial,
     {Group::BlockMedals, Group::BlockFossils, Group::BlockGraffiti, Group::BlockButterflyCommons,
      Group::BlockButterflyUncommons, Group::BlockButterflyRares, Group::BlockButterflyUltraRares,
      Group::BlockButterflyLegendaries}},
    {MiscWiringGates, MiscWiringGates, {Group::WiringLogicGates}},
    {All,
     All,
     {Group::ShardCommons, Group::ShardUncommons, Group::ShardRares, Group::ShardUltraRares, Group::ShardLegendaries}},
    {MiscBlueprints,
     MiscBlueprints,
     {Group::BlueprintOrbs, Group::BlueprintSwords, Group::BlueprintHats, Group::BlueprintMasks, Group::BlueprintGloves,
      Group::BlueprintNecks, Group::BlueprintCapes, Group::BlueprintWings, Group::BlueprintJetpacks,
      Group::BlueprintChassisMountFlying, Group::BlueprintShirts, Group::BleprintOveralls, Group::BlueprintPants,
      Group::BlueprintShoes}},
};
const SubCategories& SubCategoriesOf(Group group) {
    static constexpr SubCategories others{All, InventorySubCategoryType::SeedsBlocks};
    for (const SubCategories& each : subCategories)
        if (std::ranges::find(each.groups, group) != each.groups.end()) return each;
    return others;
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
    const SubCategories& found = SubCategoriesOf(GetInventoryOrderType(type));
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
