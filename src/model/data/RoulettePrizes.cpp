#include "model/data/RoulettePrizes.h"

#include <span>

#include "model/bson/BSONValue.h"
#include "model/config/Mining.h"
#include "model/config/rules/Rarity.h"
#include "model/data/ItemPacks.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"
#include "model/transport/BrindleTime.h"

namespace {
using namespace RollRoulettePrize;
using enum BlockType;
using enum RoulettePrizeCategory;
using ItemRollValuation::Common, ItemRollValuation::Uncommon, ItemRollValuation::Rare, ItemRollValuation::UltraRare,
    ItemRollValuation::Legendary;

constexpr RoulettePrize Consumable(BlockType type, int amount = 1) {
    return {InventoryKey{type, InventoryItemType::Consumable}, amount};
}
constexpr RoulettePrize Seed(BlockType type, int amount) {
    return {InventoryKey{type, InventoryItemType::Seed}, amount};
}
constexpr RoulettePrize Clothes(BlockType type) { return {InventoryKey{type, InventoryItemType::WearableItem}, 1}; }
constexpr RoulettePrize Silver(int amount) { return Consumable(JetRaceIngredientSilver, amount); }
constexpr RoulettePrize Gold(int amount) { return Consumable(JetRaceIngredientGold, amount); }

// --- The mines

constexpr RoulettePrize mining1[] = {{RandomLure, 1, Uncommon},
                                     Seed(Fertilizer, 5),
                                     Consumable(ConsumableRedScroll),
                                     {RandomMiningIngredient, 1, Common},
                                     {RandomMiningIngredient, 1, Uncommon},
                                     Consumable(MiningNuggetBronze, 25),
                                     Consumable(MiningNuggetSilver, 10),
                                     Consumable(ConsumableMineKeyLevel2)};
constexpr RoulettePrize mining2[] = {{Gem, 1000},
                                     {Gem, 2000},
                                     {RediDore, 50},
                                     {RediDore, 100},
                                     {RandomLure, 1, Rare},
                                     Seed(FertilizerLarge, 10),
                                     Consumable(ConsumableRedScroll, 10),
                                     {RandomMiningIngredient, 1, Uncommon},
                                     {RandomMiningIngredient, 1, Rare},
                                     Consumable(MiningNuggetSilver, 25),
                                     Consumable(MiningNuggetGold, 10),
                                     Consumable(ConsumableMineKeyLevel3),
                                     Consumable(PotionHealing)};
constexpr RoulettePrize mining3[] = {{Gem, 5000},
                                     {Gem, 10000},
                                     {RediDore, 400},
                                     {RediDore, 800},
                                     {VIP, 1},
                                     {RandomLure, 1, UltraRare},
                                     {RandomMiningIngredient, 1, Rare},
                                     {RandomMiningIngredient, 1, UltraRare},
                                     Consumable(ConsumableMiningPickaxeRepairKit),
                                     Consumable(MiningNuggetGold, 25),
                                     Consumable(MiningNuggetPlatinum, 10),
                                     Consumable(MiningDarkStone),
                                     Consumable(ConsumableMineKeyLevel4)};
constexpr RoulettePrize mining4[] = {{Gem, 25000},
                                     {Gem, 50000},
                                     {RediDore, 2000},
                                     {RediDore, 4000},
                                     {VIP, 10},
                                     {RandomMiningIngredient, 1, Legendary},
                                     Consumable(MiningNuggetPlatinum, 25),
                                     Consumable(MiningNuggetDark, 10),
                                     Consumable(MiningDarkStone),
                                     Consumable(ConsumableMineKeyLevel5)};
constexpr RoulettePrize mainPrize[] = {{MainPrize, 1}};

// --- The jet race

constexpr RoulettePrize race1[] = {Silver(2), Silver(5)};
constexpr RoulettePrize race2[] = {Silver(10),
                                   Silver(20),
                                   Clothes(HatHelmetRacerVisorUpBlack),
                                   Clothes(HatHelmetRacerVisorUpRed),
                                   Clothes(HatHelmetRacerVisorUpGreen),
                                   Clothes(HatHelmetRacerVisorUpBlue),
                                   Clothes(HatHelmetRacerVisorUpWhite),
                                   Clothes(HatHelmetRacerVisorUpYellow),
                                   Clothes(GlassesPilotVisorBlack),
                                   Clothes(GlassesPilotVisorRed),
                                   Clothes(GlassesPilotVisorGreen),
                                   Clothes(GlassesPilotVisorBlue),
                                   Clothes(GlassesPilotVisorClear),
                                   Clothes(GlassesPilotVisorYellow)};
constexpr RoulettePrize race3[] = {Silver(50),
                                   Gold(1),
                                   Clothes(HatForeheadGlasses),
                                   Clothes(CoatPilotGreen),
                                   Clothes(CoatPilotBrown),
                                   Clothes(GlassesPilot),
                                   Clothes(HatHelmetRacerBlack),
                                   Clothes(HatHelmetRacerRed),
                                   Clothes(HatHelmetRacerGreen),
                                   Clothes(HatHelmetRacerBlue),
                                   Clothes(HatHelmetRacerWhite),
                                   Clothes(HatHelmetRacerYellow),
                                   Clothes(MaskOxygenRacerBlack),
                                   Clothes(MaskOxygenRacerRed),
                                   Clothes(MaskOxygenRacerGreen),
                                   Clothes(MaskOxygenRacerBlue),
                                   Clothes(MaskOxygenRacerWhite),
                                   Clothes(MaskOxygenRacerYellow),
                                   Clothes(MoustacheBaron),
                                   Clothes(HatPropeller),
                                   Clothes(HatSideCapBlue),
                                   Clothes(HatSideCapBrown),
                                   Clothes(HatSideCapGreen)};
constexpr RoulettePrize race4[] = {Gold(5),
                                   Gold(10),
                                   Clothes(OverallsJetPilot),
                                   Clothes(HatHelmetJetPilot),
                                   Clothes(MaskOxygenJetPilot),
                                   Clothes(HatFlightCaptain),
                                   Clothes(CoatFlightCaptain),
                                   Clothes(ShirtFlightCaptain),
                                   Clothes(PantsFlightCaptain),
                                   Clothes(HatAviatorBlack),
                                   Clothes(HatAviatorBrown),
                                   Clothes(GlassesAviator),
                                   Clothes(NeckScarfAviator),
                                   Clothes(CoatAviator),
                                   Clothes(PantsAviator),
                                   Clothes(HatHelmetSpaceFighterPilot1),
                                   Clothes(HatHelmetSpaceFighterPilot2),
                                   Clothes(OverallsSpaceFighterPilot),
                                   Clothes(HatParatrooperBeretPurple),
                                   Clothes(BackParachute),
                                   Clothes(HatTiaraGoldenWings)};
constexpr RoulettePrize firstRace2[] = {Silver(10), Silver(20)}, firstRace3[] = {Silver(50), Gold(1)},
                        firstRace4[] = {Gold(5), Gold(10)}, firstRace5[] = {Gold(10)};

using Pool = std::array<std::span<const RoulettePrize>, 5>;
constexpr Pool miningPool{mining1, mining2, mining3, mining4, mainPrize},
    racePool{race1, race2, race3, race4, mainPrize},
    firstRacePool{race1, firstRace2, firstRace3, firstRace4, firstRace5};

const Pool* PoolOf(PrizePoolType type) {
    switch (type) {
        case PrizePoolType::Mining: return &miningPool;
        case PrizePoolType::JetRace: return &racePool;
        case PrizePoolType::JetRaceFTUE: return &firstRacePool;
        default: return nullptr;
    }
}

// --- The main prizes take turns

struct Turns {
    int firstMonth;  // of the first whole window, in 2021
    int windows;     // including the one before that
    std::vector<BlockType> prizes;
};
const Turns miningTurns{1,
                        81,
                        {FamiliarBabyFireWyvern1A, FamiliarBabyWaterWyvern1A, FamiliarBabyEarthWyvern1A,
                         FamiliarBabyAirWyvern1A, FamiliarBabyLightWyvern1A, FamiliarBabyDarkWyvern1A}},
    raceTurns{3, 80, {MountFlyingHotRod, MountFlyingStarFighter, MountFlyingUfoBasic, MountFlyingBathtub}};
}  // namespace

std::vector<RoulettePrize> RollRoulettePrize::GetPrizeListingForSector(PrizePoolType pool, RewardLevel level) {
    const Pool* levels = PoolOf(pool);
    if (!levels || level == RewardLevel::None || level >= RewardLevel::END_OF_THE_ENUM) return {};
    std::vector<RoulettePrize> listing;
    for (const RoulettePrize& entry : (*levels)[std::size_t(level) - 1]) {
        if (entry.category == RandomLure) {
            for (const PackDrop& lure : ItemPacks::GetItemPack("LureBooster").randomDropsBucket1)
                if (lure.valuation == entry.rarity) listing.emplace_back(lure.item, entry.amount);
        } else if (entry.category == RandomMiningIngredient) {
            for (const BlockType type : ConfigData::miningIngredientsList)
                if (const InventoryKey key(type); ConfigData::GetMiningIngredientRarity(key) == entry.rarity)
                    listing.emplace_back(key, entry.amount);
        } else {
            listing.push_back(entry);
        }
    }
    return listing;
}

MainPrizeWindow RollRoulettePrize::GetCurrentMainPrize(PrizePoolType pool) {
    const Turns& turns = pool == PrizePoolType::Mining ? miningTurns : raceTurns;
    const DateTime now = BrindleTime::Get();
    const int months = (now.Year() - 2021) * 12 + now.Month() - turns.firstMonth;
    const int window = months < 0 ? 0 : months / 3 + 1;
    if (window >= turns.windows) return {};
    const int endMonth = turns.firstMonth - 1 + window * 3;
    return {turns.prizes[std::size_t(window) % turns.prizes.size()],
            DateTime::FromDate(2021 + endMonth / 12, endMonth % 12 + 1, 1)};
}

// --- What a spin has won

std::optional<WheelPrize> WheelPrize::Read(const BSONObject& answer) {
    const auto isThere = [&](const char* key) { return answer.ContainsKey(key); };
    if (!isThere(NetStrings::Success) || !answer[NetStrings::Success].boolValue() ||
        !isThere(NetStrings::RewardLevel) || !isThere(NetStrings::RewardType) || !isThere(NetStrings::Amount))
        return std::nullopt;
    const int level = answer[NetStrings::RewardLevel].int32Value(), type = answer[NetStrings::RewardType].int32Value();
    if (level <= int(RewardLevel::None) || level >= int(RewardLevel::END_OF_THE_ENUM) || type < int(RewardType::Gem) ||
        type > int(RewardType::VIP))
        return std::nullopt;
    WheelPrize prize{RewardLevel(level), RewardType(type), answer[NetStrings::Amount].int32Value()};
    if (prize.type == RewardType::Item && isThere(NetStrings::CollectableData))
        prize.item = CollectableData(BSONObject(answer[NetStrings::CollectableData]));
    prize.isStackFull = isThere(NetStrings::InventoryStackFULL) && answer[NetStrings::InventoryStackFULL].boolValue();
    return prize;
}

void WheelPrize::AddTo(BSONObject& answer) const {
    answer.Set(NetStrings::Success, true);
    answer.Set(NetStrings::RewardLevel, std::int32_t(level));
    answer.Set(NetStrings::RewardType, std::int32_t(type));
    answer.Set(NetStrings::Amount, amount);
    if (item) answer.Set(NetStrings::CollectableData, item->GetAsBSON());
    if (isStackFull) answer.Set(NetStrings::InventoryStackFULL, true);
}

void WheelPrize::GiveTo(PlayerData& player) const {
    if (type == RewardType::Gem) player.AddGems(amount);
    if (type == RewardType::RediDore) player.AddRediDores(amount);
    if (type == RewardType::VIP) player.IncreaseVipTime(amount);
    if (item && !isStackFull) player.AddFromCollectable(*item);
}
