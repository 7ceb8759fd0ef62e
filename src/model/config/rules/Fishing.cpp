#include "model/config/rules/Fishing.h"

#include <algorithm>

#include "base/EnumNames.h"
#include "base/Text.h"
#include "model/config/rules/ItemKinds.h"

using enum BlockType;

namespace {
struct Species {
    FishTypes type;
    BlockType tiniest;
};
constexpr Species allSpecies[] = {{FishTypes::Herring, FishHerringTiny},
                                  {FishTypes::Kingfish, FishKingfishTiny},
                                  {FishTypes::Butterflyfish, FishButterflyfishTiny},
                                  {FishTypes::Goldfish, FishGoldfishTiny},
                                  {FishTypes::Carp, FishCarpTiny},
                                  {FishTypes::Halibut, FishHalibutTiny},
                                  {FishTypes::SeaAngler, FishSeaAnglerTiny},
                                  {FishTypes::Tuna, FishTunaTiny},
                                  {FishTypes::DumbFish, FishDumbFishTiny},
                                  {FishTypes::AcidPuffer, FishAcidPufferTiny},
                                  {FishTypes::Piranha, FishPiranhaTiny},
                                  {FishTypes::Crab, FishCrabTiny}};
const Species* SpeciesOf(BlockType fish) {
    const auto found = std::ranges::find_if(allSpecies, [fish](const Species& each) {
        return fish >= each.tiniest && int(fish) < int(each.tiniest) + int(FishSizes::Huge);
    });
    return found == std::end(allSpecies) ? nullptr : found;
}

struct Bait {
    BlockType lure;
    FishTypes species;
};
constexpr Bait baits[] = {{LureWorm, FishTypes::Herring},
                          {LureBreadcrumb, FishTypes::Kingfish},
                          {LureSmallMinnowGreen, FishTypes::Butterflyfish},
                          {LureJigTwirltailPurple, FishTypes::Butterflyfish},
                          {LureSmallMinnowPink, FishTypes::Goldfish},
                          {LureJigTwirltailGreen, FishTypes::Goldfish},
                          {LureGoldenSpinner, FishTypes::Goldfish},
                          {LureTungstenJigBlack, FishTypes::Carp},
                          {LureFlyYellow, FishTypes::Carp},
                          {LureGreenSpinner, FishTypes::Carp},
                          {LureTungstenJigRed, FishTypes::Halibut},
                          {LureFlyRed, FishTypes::Halibut},
                          {LureLongMinnowSilver, FishTypes::Halibut},
                          {LureSpoonGold, FishTypes::SeaAngler},
                          {LureJerkGreen, FishTypes::SeaAngler},
                          {LureLongMinnowBlue, FishTypes::SeaAngler},
                          {LureSpoonStripes, FishTypes::Tuna},
                          {LureJerkRed, FishTypes::Tuna},
                          {LureGlowstickGreen, FishTypes::Tuna},
                          {LureRadioactiveWorm, FishTypes::AcidPuffer},
                          {LureCrabBait, FishTypes::Crab}};

struct GearPiece {
    BlockType piece;
    float FishingData::GearFactors::*changes;
    float factor;
};
using FishingData::GearFactors;
constexpr GearPiece gear[] = {{ShirtFisherRodman, &GearFactors::moveSpeed, 0.9f},
                              {ShirtFisherRainYellow, &GearFactors::moveSpeed, 0.9f},
                              {ShoesFisherRodmanSandals, &GearFactors::pullStrength, 0.9f},
                              {PantsFisherWoodenLeg, &GearFactors::pullStrength, 0.9f},
                              {ShoesFisherFishes, &GearFactors::runFrequency, 0.8f},
                              {BackFisherRodmanBasket, &GearFactors::runFrequency, 0.8f},
                              {NeckFisherScarfTallowmere, &GearFactors::reelingSpeed, 1.1f},
                              {ShirtFisherVestTolvar, &GearFactors::reelingSpeed, 1.1f}};
}  // namespace

bool FishingData::IsFish(FishTypes type) {
    return std::ranges::find(allSpecies, type, &Species::type) != std::end(allSpecies);
}

FishTypes FishingData::GetFishTypeByBlockType(BlockType caught) {
    if (ConfigData::IsFishingIngredient(caught)) return FishTypes::Ingredient;
    if (ConfigData::IsFishingMiscItem(caught)) return FishTypes::Misc;
    const Species* species = SpeciesOf(caught);
    return species ? species->type : FishTypes::None;
}
FishSizes FishingData::GetFishSizeByBlockType(BlockType fish) {
    const Species* species = SpeciesOf(fish);
    return species ? FishSizes(int(fish) - int(species->tiniest) + 1) : FishSizes::None;
}
BlockType FishingData::GetFishBlockTypeBySpeciesAndSize(FishTypes type, FishSizes size) {
    const auto species = std::ranges::find(allSpecies, type, &Species::type);
    const bool isThere = species != std::end(allSpecies) && size >= FishSizes::Tiny && size <= FishSizes::Huge;
    return isThere ? BlockType(int(species->tiniest) + int(size) - 1) : None;
}

FishTypes FishingData::GetSpeciesForLure(BlockType lure) {
    const auto bait = std::ranges::find(baits, lure, &Bait::lure);
    return bait == std::end(baits) ? FishTypes::None : bait->species;
}

// --- Rods: their names contain the material and the quality

FishingRodTypes FishingData::GetFishingRodTypeByBlockType(BlockType rod) {
    using enum FishingRodTypes;
    if (ConfigData::IsFishingRod(rod))
        for (const FishingRodTypes type : {Bamboo, Fiberglass, CarbonFiber, Titanium})
            if (Contains(NameOf(rod), NameOf(type))) return type;
    return FishingRodTypes::None;
}
FishingRodLevels FishingData::GetFishingRodLevelByBlockType(BlockType rod) {
    using enum FishingRodLevels;
    if (!ConfigData::IsFishingRod(rod)) return FishingRodLevels::None;
    for (const FishingRodLevels level : {Basic, Fine, Flawless})
        if (NameOf(rod).ends_with(NameOf(level))) return level;
    return Superior;  // or the dark or reinforced one
}
FishingData::RodFactors FishingData::GetRodFactors(BlockType rod) {
    constexpr RodFactors byLevel[] = {{}, {2, 1, 1.2f}, {2.3f, 1.25f, 1.5f}, {2.6f, 1.5f, 1.8f}, {2.9f, 1.8f, 2.1f}};
    return byLevel[int(GetFishingRodLevelByBlockType(rod))];
}

FishingData::GearFactors FishingData::GetGearFactors(std::span<const BlockType> worn) {
    GearFactors factors;
    for (const GearPiece& each : gear)
        if (std::ranges::find(worn, each.piece) != worn.end()) factors.*each.changes *= each.factor;
    return factors;
}
