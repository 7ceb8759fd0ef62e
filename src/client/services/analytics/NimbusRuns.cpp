// The events of fishing, mining and runs in special worlds. Each run's time counts from its start.
#include <cmath>

#include "base/Text.h"
#include "base/Time.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/services/analytics/Ranges.h"
#include "model/config/rules/Minigames.h"
#include "model/data/QuestGivers.h"

using Analytics::Parameters;
using Analytics::Send;

namespace {
DateTime miningStart, netherStart, deepNetherStart, laboratoryStart, fishWaitStart, fishWaitEnd;
std::string towerPayment = "Gems";

// In whole minutes. If the start wasn't recorded, the number is very large.
int MinutesSince(DateTime start) {
    return int(std::min((DateTime::UtcNow() - start).TotalMinutes(), double(std::numeric_limits<int>::max())));
}
const char* PlayTime(DateTime start) {
    static constexpr Range ranges[] = {{3, "0-3"}, {6, "3-6"}, {9, "6-9"}, {12, "9-12"}, {15, "12-15"}};
    return In(ranges, MinutesSince(start), "15-xx");
}
int InTens(int percentage) { return int(std::floor(float(percentage) / 10)) * 10; }

// "netherEndSuccess" or "netherEndFail", then "netherEnd" with the outcome in front.
void SendEnd(const std::string& name, bool survivedToEnd, const Parameters& parameters) {
    Send(name + (survivedToEnd ? "Success" : "Fail"), parameters);
    Parameters all = parameters;
    all.insert(all.begin(), {"survivedToEnd", survivedToEnd});
    Send(name, std::move(all));
}
}  // namespace

namespace NimbusAnalyticsHelper {
// ------------------------------------------------------------------------------------------------ fishing

void StartWaitFishing() { fishWaitStart = DateTime::UtcNow(); }
void EndWaitFishing() { fishWaitEnd = DateTime::UtcNow(); }

void TrackFishingEnd(bool success, BlockType fish) {
    static constexpr Range waits[] = {{5, "0-4"},    {15, "5-14"},    {30, "15-29"},
                                      {60, "30-59"}, {120, "60-119"}, {300, "120-299"}};
    const double wait = std::min((fishWaitEnd - fishWaitStart).TotalSeconds(), 1e9);
    std::string_view species = NameOf(fish), size;  // "FishHerringTiny"
    if (species.starts_with("Fish")) species.remove_prefix(4);
    for (int i = 1; i <= int(FishSizes::Huge); i++)
        if (species.ends_with(NameOf(FishSizes(i)))) size = NameOf(FishSizes(i));
    species.remove_suffix(size.size());
    const Parameters parameters{{"waitTime", In(waits, int(wait), "300-xxx")}, {"species", species}, {"size", size}};
    Parameters all = parameters;
    all.insert(all.begin(), {"success", success});
    Send("fishingEnd", std::move(all));
    Send(success ? "fishingEndSuccess" : "fishingEndFail", parameters);
}
void TrackFishCaught(FishingTournamentType cup, bool validForTournament, BlockType rod) {
    Send("fishCaught" + std::string(NameOf(cup)), {{"validForTournament", validForTournament}, {"rodBlockType", rod}});
    MetriskAnalytics::TrackFishCaughtInCup(cup, validForTournament);
}
void TrackFishingRodUpgrade(BlockType result) { Send("fishingRodUpgrade", {{"upgradeResultRodBlockType", result}}); }
void TrackFishingRecycler(BlockType fish, int gemsClaimed) {
    Send("fishingRecycler", {{"fishBlockType", fish}});
    MetriskAnalytics::TrackRecyclerNPC("fishing", gemsClaimed);
}
void TrackFishingTournamentEntry(FishingTournamentType cup) {
    Send("fishingTournamentEntry", {{"fishingTournamentType", cup}});
    MetriskAnalytics::TrackFishingTournamentEntry(cup);
}
void TrackFishingTournamentReEntry(FishingTournamentType cup) {
    Send("fishingTournamentReEntry", {{"fishingTournamentType", cup}});
    MetriskAnalytics::TrackFishingTournamentReEntry(cup);
}

// ------------------------------------------------------------------------------------------------ mining

void TrackMiningStart(int level) {
    miningStart = DateTime::UtcNow();
    Send("miningStart", {{"level", level + 1}});
    Send("miningStart_level" + std::to_string(level + 1));
}
void TrackMiningEnd(const PlayerPresenter::MineRun& run) {
    const auto count = [](int number) {
        static constexpr Range ranges[] = {{6, "1-5"}, {11, "6-10"}, {16, "11-15"}, {26, "16-25"}, {41, "26-40"}};
        return number == 0 ? "0" : In(ranges, number, "40-xxx");
    };
    static constexpr Range times[] = {{1, "0-1"}, {2, "1-2"}, {3, "2-3"}, {5, "3-5"}, {8, "5-8"}, {12, "8-12"}};
    Send("miningEnd_level" + std::to_string(run.level + 1),
         {{"survivedToEnd", !run.died},
          {"brokenGemstones", count(run.gemstonesBroken)},
          {"collectedGemstonesTiny", count(run.gemstones[0])},
          {"collectedGemstonesSmall", count(run.gemstones[1])},
          {"collectedGemstonesMedium", count(run.gemstones[2])},
          {"collectedGemstonesLarge", count(run.gemstones[3])},
          {"collectedGemstonesHuge", count(run.gemstones[4])},
          {"killedEnemies", count(run.kills)},
          {"collectedIngredients", count(run.ingredients)},
          {"collectedNuggets", count(run.nuggets)},
          {"playTime", In(times, MinutesSince(miningStart), "12-xx")}});
}
void TrackMiningPickaxeUpgrade(BlockType result) {
    Send("miningPickaxeUpgrade", {{"upgradeResultPickaxeBlockType", result}});
}
void TrackMiningPickaxeRepairing(BlockType pickaxe) {
    Send("miningPickaxeRepairing", {{"repairingPickaxeBlockType", pickaxe}});
}
void TrackMiningRecycler(BlockType gemstone, int gemsClaimed) {
    Send("miningRecycler", {{"miningBlockType", gemstone}});
    MetriskAnalytics::TrackRecyclerNPC("mining", gemsClaimed);
}

// ------------------------------------------------------------------------------------------------ special worlds

void TrackNetherStart() {
    netherStart = DateTime::UtcNow();
    Send("netherStart");
}
void TrackNetherEnd(bool survivedToEnd, int totalGems, int gemsFromNetherCrystals) {
    static constexpr Range totals[] = {
        {101, "0-100"}, {301, "101-300"}, {501, "301-500"}, {701, "501-700"}, {901, "701-900"}};
    static constexpr Range crystals[] = {
        {101, "0-100"}, {201, "101-200"}, {301, "201-300"}, {401, "301-400"}, {501, "401-500"}};
    const int sum = totalGems + gemsFromNetherCrystals;
    const char* total = sum == 0 ? "0" : In(totals, sum, "901-xxx");
    // After a failure, the player keeps only the gems from crystals, which have ranges of their own.
    const char* kept = gemsFromNetherCrystals == 0 ? "0" : In(crystals, gemsFromNetherCrystals, "501-xxx");
    const char* time = PlayTime(netherStart);
    Send(survivedToEnd ? "netherEndSuccess" : "netherEndFail",
         {{"totalGems", survivedToEnd ? total : kept}, {"playTime", time}});
    Send("netherEnd", {{"survivedToEnd", survivedToEnd}, {"totalGems", total}, {"playTime", time}});
}
void TrackDeepNetherStart() {
    deepNetherStart = DateTime::UtcNow();
    Send("deepNetherStart");
}
void TrackDeepNetherEnd(bool survivedToEnd, int killedEnemiesPercentage) {
    static constexpr Range ranges[] = {{10, "0-10"},  {20, "10-20"}, {30, "20-30"}, {40, "30-40"}, {50, "40-50"},
                                       {60, "50-60"}, {70, "60-70"}, {80, "70-80"}, {90, "80-90"}};
    SendEnd("deepNetherEnd", survivedToEnd,
            {{"killedEnemiesPercentage", In(ranges, killedEnemiesPercentage, "90-xx")},
             {"playTime", PlayTime(deepNetherStart)}});
}
void TrackSecretBaseLaboratoryStart() {
    laboratoryStart = DateTime::UtcNow();
    Send("secretBaseLaboratoryStart");
}
void TrackSecretBaseLaboratoryEnd(bool survivedToEnd, int giftBoxes) {
    const char* time = PlayTime(laboratoryStart);
    Send(survivedToEnd ? "secretBaseLaboratoryEndSuccess" : "secretBaseLaboratoryEndFail",
         {{"giftBoxes", giftBoxes}, {"playTime", time}});
    Send("secretBaseLaboratoryEnd",
         {{"survivedToEnd", survivedToEnd}, {"giftBoxes", std::to_string(giftBoxes)}, {"playTime", time}});
}

void SetHalloweenTowerStartPaymentMethod(std::string_view method) {
    towerPayment = method.empty() || method == "NONE" ? "Gems" : "Souls";
}
// The tower's price, in gems or souls, is in the data of its quest giver.
void TrackHalloweenTowerStart() {
    Send("halloweenTowerStart", {{"paymentMethod", towerPayment}});
    const bool isForGems = towerPayment == "Gems";
    const QuestGiver* igor = QuestGivers::GetQuestGiver("Igor");
    const QuestGiverPhase* phase = igor ? igor->GetPhaseInfo(1) : nullptr;
    int price = 0;
    std::string currency = isForGems ? "Gem" : "None";
    if (phase)
        for (const QuestItem& item : phase->completeRequirements) {
            if ((item.itemType == QuestItemType::GEM) != isForGems) continue;
            price = item.amount;
            if (!isForGems) currency = NameOf(item.blockType);
            break;
        }
    MetriskAnalytics::TrackInAppPurchase("HalloweenTowerEntryWith" + currency, "halloweenTowerEntry", 1, price,
                                         currency);
    MetriskAnalytics::TrackHalloweenTowerStart(towerPayment);
}
void TrackHalloweenTowerEnd(bool survivedToEnd, int percentage, int giftBoxes) {
    SendEnd("halloweenTowerEnd", survivedToEnd, {{"giftBoxes", giftBoxes}, {"percentage", InTens(percentage)}});
    MetriskAnalytics::TrackHalloweenTowerEnd(survivedToEnd, InTens(percentage), giftBoxes);
}

void TrackJetRaceStart(bool wasPractice, bool rental, int raceNumber) {
    Send("jetRaceStart", {{"wasPractice", wasPractice}, {"rental", rental}, {"raceNumber", raceNumber}});
    MetriskAnalytics::TrackJetRaceStart(wasPractice, rental, raceNumber);
}
void TrackJetRaceEnd(bool wasPractice, bool rental, int raceNumber, bool survivedToEnd, int percentage, int crests) {
    SendEnd("jetRaceEnd", survivedToEnd,
            {{"wasPractice", wasPractice},
             {"rental", rental},
             {"raceNumber", raceNumber},
             {"crestCount", crests},
             {"percentage", InTens(percentage)}});
    MetriskAnalytics::TrackJetRaceEnd(wasPractice, rental, raceNumber, survivedToEnd, InTens(percentage), crests);
}
void TrackButterflyCaptured(BlockType butterfly, ItemRollValuation rarity) {
    const char* key = Contains(NameOf(butterfly), "ButterflyDay") ? "BlockTypeDay" : "BlockTypeNight";
    Send("butterflyCaptured", {{key, butterfly}, {"Rarity", rarity}});
    MetriskAnalytics::TrackButterfly("captured", butterfly, rarity);
}

void TrackPlayerDyingInNether(const std::string& type) { Send("playerDyingInNether", {{"type", type}}); }
void TrackPlayerDyingInDeepNether(const std::string& type) { Send("playerDyingInDeepNether", {{"type", type}}); }
void TrackPlayerDyingInSecretBaseLaboratory(const std::string& type) {
    Send("playerDyingInSecretBaseLaboratory", {{"type", type}});
}
void TrackPlayerDyingInMining(const std::string& type) { Send("playerDyingInMining", {{"type", type}}); }
void TrackPlayerDyingInHalloweenTower(const std::string& type) {
    Send("playerDyingInHalloweenTower", {{"type", type}});
}
}  // namespace NimbusAnalyticsHelper
