// The fixed tables of fishing, mining and jet races.
#pragma once
#include <string>

#include "model/config/ItemTypes.h"
#include "model/config/rules/BlockSets.h"
#include "model/player/InventoryKey.h"

enum class FishTypes : std::int32_t {
    None,
    Herring,
    Kingfish,
    Butterflyfish,
    Goldfish,
    Carp,
    Halibut,
    SeaAngler,
    Tuna,
    Ingredient,
    Misc,
    DumbFish,
    AcidPuffer,
    Piranha,
    Crab
};
enum class FishSizes : std::int32_t { None, Tiny, Small, Medium, Large, Huge };
enum class FishingRodTypes : std::int32_t { None, Bamboo, Fiberglass, CarbonFiber, Titanium };
enum class FishingTournamentType : std::int32_t { BabyCup, FishermansCup, ProCup, END_OF_THE_ENUM };
// Bits of a tournament's rule set.
enum class FishingTournamentRule : std::int32_t {
    Unknown,
    TournamentBabyCup,
    TournamentFishermansCup,
    TournamentProCup,
    FishingGearAllowed,
    RodBambooAllowed,
    RodFiberglassAllowed,
    RodCarbonFiberAllowed,
    RodTitaniumAllowed,
    SizeTinyAllowed,
    SizeSmallAllowed,
    SizeMediumAllowed,
    SizeLargeAllowed,
    SizeHugeAllowed,
    TypeHerringAllowed,
    TypeKingfishAllowed,
    TypeButterflyfishAllowed,
    TypeGoldfishAllowed,
    TypeCarpAllowed,
    TypeHalibutAllowed,
    TypeSeaAnglerAllowed,
    TypeTunaAllowed,
    TypeDumbFishAllowed,
    TypeAcidPufferAllowed,
    TypePiranhaAllowed
};
enum class MiningGemstoneSizes : std::int32_t { None, Tiny, Small, Medium, Large, Huge };

namespace ConfigData {
#include "model/config/rules/Minigames.def"

// --- Fishing
bool IsFishable(BlockType type);
FishTypes GetFishSpeciesTypeByTrophyBlockType(BlockType trophy);
std::int32_t GetFishRecycleValueForFishRecycler(BlockType fish);
// A rod's ratings in words; empty for other items.
std::string GetFishingRodBestForCatching(BlockType rod);
std::string GetFishingRodDragPower(BlockType rod);
std::string GetFishingRodHandling(BlockType rod);

// The gems for an amount of fish or of gemstones from a mine. Higher levels as a clan member bring more for fish.
std::int32_t GetGemsForCatch(BlockType type, std::int32_t amount, std::int32_t clanMemberLevel);

// --- Mining
std::int32_t GetGemstoneRecycleValueForMiningGemstoneRecycler(BlockType gemstone);
MiningGemstoneSizes GetMiningGemstoneSizeByBlockType(BlockType gemstone);
InventoryKey GetMineEntryPaymentItem(std::int32_t mineLevel);  // from 0
constexpr std::int32_t GetMineEntryPaymentGems(std::int32_t) { return 0; }
// What worn gear adds to the light in a mine.
float GetMiningGearWorldLightingDarknessAlphaDecreasePercentage(BlockType worn);
float GetMiningGearLightCrystalWorldLightingScaleTimeIncreasePercentage(BlockType worn);
float GetMiningGearWorldLightingScaleValue(BlockType worn);
float GetMiningGearWorldLightingScaleValueDarkerArea(BlockType worn);

// --- Jet races
BlockType GetJetRaceRewardBlockTypeByAwardGateBlockType(BlockType gate);
BlockType GetJetRaceAwardGateBlockTypeByRewardBlockType(BlockType reward);
std::int16_t GetCoinsByAwardGateBlockType(BlockType gate);
std::int32_t GetXPByAwardGateBlockType(BlockType gate);
}  // namespace ConfigData
