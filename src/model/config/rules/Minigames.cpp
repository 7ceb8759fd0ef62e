#include "model/config/rules/Minigames.h"

#include "base/EnumNames.h"
#include "base/Text.h"
#include "model/config/Mining.h"
#include "model/config/rules/Clans.h"
#include "model/config/rules/Fishing.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Pick.h"
#include "model/config/text/TextManager.h"

using enum BlockType;

namespace {
constexpr std::string_view sizes[] = {"Tiny", "Small", "Medium", "Large", "Huge"};

// The worth of everything that comes in five sizes, found by its name: "Fish" + "Herring" + "Tiny".
struct Worth {
    std::string_view kind;
    std::int32_t bySize[5];
};
constexpr Worth fishes[] = {{"Herring", {10, 40, 70, 100, 300}},        {"Kingfish", {10, 40, 70, 100, 300}},
                            {"Butterflyfish", {15, 60, 105, 150, 450}}, {"Goldfish", {15, 60, 105, 150, 450}},
                            {"Carp", {20, 80, 140, 200, 600}},          {"Halibut", {20, 80, 140, 200, 600}},
                            {"SeaAngler", {30, 120, 210, 300, 900}},    {"Piranha", {30, 120, 210, 300, 900}},
                            {"Tuna", {40, 160, 280, 400, 1200}},        {"DumbFish", {5, 10, 30, 50, 100}},
                            {"AcidPuffer", {80, 320, 560, 800, 2400}},  {"Crab", {320, 1280, 2240, 3200, 9600}}};
constexpr Worth gemstones[] = {{"Diamond", {30, 60, 120, 300, 900}},
                               {"Emerald", {5, 10, 20, 50, 150}},
                               {"Ruby", {20, 40, 80, 200, 600}},
                               {"Sapphire", {10, 20, 40, 100, 300}},
                               {"Topaz", {3, 6, 12, 30, 90}}};

template <std::size_t count>
std::int32_t WorthOf(BlockType type, std::string_view family, const Worth (&table)[count]) {
    const std::string_view name = NameOf(type);
    if (!name.starts_with(family)) return 0;
    for (const Worth& each : table)
        for (std::size_t i = 0; i < std::size(sizes); i++)
            if (name.size() == family.size() + each.kind.size() + sizes[i].size() &&
                name.substr(family.size()).starts_with(each.kind) && name.ends_with(sizes[i]))
                return each.bySize[i];
    return 0;
}

constexpr const char* ratings[] = {"", "POOR", "AVERAGE", "GOOD", "EXCELLENT"};  // of rods
std::string LowerText(const char* key) { return *key ? ToLower(Text(key)) : ""; }
}  // namespace

// --- Fishing

bool ConfigData::IsFishable(BlockType type) {
    return IsFish(type) || IsFishingIngredient(type) || IsFishingMiscItem(type);
}

FishTypes ConfigData::GetFishSpeciesTypeByTrophyBlockType(BlockType trophy) {
    constexpr std::string_view family = "TrophyFish";
    const std::string_view name = NameOf(trophy);
    return name.starts_with(family) ? Named<FishTypes>(name.substr(family.size())).value_or(FishTypes::None)
                                    : FishTypes::None;
}

std::int32_t ConfigData::GetFishRecycleValueForFishRecycler(BlockType fish) { return WorthOf(fish, "Fish", fishes); }

std::string ConfigData::GetFishingRodBestForCatching(BlockType rod) {
    constexpr const char* keys[] = {"", "FISH_SMALL_FULL", "FISH_MEDIUM_FULL", "FISH_LARGE_FULL", "FISH_HUGE_FULL"};
    return LowerText(keys[int(FishingData::GetFishingRodTypeByBlockType(rod))]);
}
std::string ConfigData::GetFishingRodDragPower(BlockType rod) {
    return LowerText(ratings[int(FishingData::GetFishingRodTypeByBlockType(rod))]);
}
std::string ConfigData::GetFishingRodHandling(BlockType rod) {
    return LowerText(ratings[int(FishingData::GetFishingRodLevelByBlockType(rod))]);
}

// The same price wherever it is shown, asked or paid: rounded once, for the whole amount.
std::int32_t ConfigData::GetGemsForCatch(BlockType type, std::int32_t amount, std::int32_t clanMemberLevel) {
    const bool isFish = IsFish(type);
    const float bonus = isFish ? GetClanFishRecyclerBonusMultiplierFromMemberLevel(clanMemberLevel)
                               : GetClanGemstoneRecyclerBonusMultiplierFromMemberLevel(clanMemberLevel);
    const std::int32_t each =
        isFish ? GetFishRecycleValueForFishRecycler(type) : GetGemstoneRecycleValueForMiningGemstoneRecycler(type);
    return std::int32_t(bonus * float(each * amount) + 0.5f);
}

// --- Mining

std::int32_t ConfigData::GetGemstoneRecycleValueForMiningGemstoneRecycler(BlockType gemstone) {
    return WorthOf(gemstone, "MiningGem", gemstones);
}

MiningGemstoneSizes ConfigData::GetMiningGemstoneSizeByBlockType(BlockType gemstone) {
    if (!IsBlockMiningGemstone(gemstone)) return MiningGemstoneSizes::None;
    const auto size =
        std::find_if(std::begin(sizes), std::end(sizes), [&](auto each) { return NameOf(gemstone).ends_with(each); });
    return MiningGemstoneSizes(size - std::begin(sizes) + 1);
}

InventoryKey ConfigData::GetMineEntryPaymentItem(std::int32_t mineLevel) {
    if (std::uint32_t(mineLevel) >= mineEntryRequirementItems.size()) return {};
    const BlockType item = mineEntryRequirementItems[std::size_t(mineLevel)];
    return item == None ? InventoryKey() : InventoryKey(item, InventoryItemType::Consumable);
}

float ConfigData::GetMiningGearWorldLightingDarknessAlphaDecreasePercentage(BlockType worn) {
    return IsOneOf(worn, {NecklacePendantBrightness, NecklacePendantMoment}) ? 0.2f : 0;
}
float ConfigData::GetMiningGearLightCrystalWorldLightingScaleTimeIncreasePercentage(BlockType worn) {
    return Pick<float>(worn, {{HatEarsMouse, 0.2f}, {PantsDeepDweller, 0.1f}}, 0);
}
float ConfigData::GetMiningGearWorldLightingScaleValue(BlockType worn) {
    return IsOneOf(worn, {HatHelmetExcavator, HatDeepDweller}) ? 0.75f : 0;
}
float ConfigData::GetMiningGearWorldLightingScaleValueDarkerArea(BlockType worn) {
    return IsOneOf(worn, {GlassesMonocleAppraisal, FamiliarBabyFireWyvern1A, FamiliarBabyWaterWyvern1A,
                          FamiliarBabyEarthWyvern1A, FamiliarBabyAirWyvern1A, FamiliarBabyLightWyvern1A,
                          FamiliarBabyDarkWyvern1A, FamiliarLordOfElementsWyvern1A})
               ? 0.35f
               : 0;
}

// --- Jet races

namespace {
struct AwardGate {
    BlockType reward = None;
    std::int16_t coins = 0;
    std::int32_t xp = 0;
};
AwardGate AwardOf(BlockType gate) {
    return Pick<AwardGate>(gate,
                           {{JetRaceAwardGate1, {JetRaceCrestSilver, 1, 10}},
                            {JetRaceAwardGate2, {JetRaceCrestSilver, 2, 15}},
                            {JetRaceAwardGate3, {JetRaceCrestSilver, 5, 25}},
                            {JetRaceAwardGateEaster, {JetRaceIngredientEaster, 1, 25}},
                            {JetRaceAwardGateCard160, {Card160Consumable, 1, 25}},
                            {JetRaceAwardGateCard160Gold, {Card160GoldConsumable, 1, 25}},
                            {JetRaceAwardGateHalloween, {JetRaceIngredientHalloween, 1, 25}},
                            {JetRaceAwardGateXmas, {JetRaceIngredientXmas, 1, 25}}},
                           {});
}
}  // namespace

BlockType ConfigData::GetJetRaceRewardBlockTypeByAwardGateBlockType(BlockType gate) { return AwardOf(gate).reward; }
std::int16_t ConfigData::GetCoinsByAwardGateBlockType(BlockType gate) { return AwardOf(gate).coins; }
std::int32_t ConfigData::GetXPByAwardGateBlockType(BlockType gate) { return AwardOf(gate).xp; }

BlockType ConfigData::GetJetRaceAwardGateBlockTypeByRewardBlockType(BlockType reward) {
    return Pick(reward,
                {{JetRaceCrestSilver, JetRaceAwardGate3},
                 {JetRaceIngredientEaster, JetRaceAwardGateEaster},
                 {Card160Consumable, JetRaceAwardGateCard160Gold},
                 {Card160GoldConsumable, JetRaceAwardGateCard160Gold},
                 {JetRaceIngredientHalloween, JetRaceAwardGateHalloween},
                 {JetRaceIngredientXmas, JetRaceAwardGateXmas}},
                None);
}
