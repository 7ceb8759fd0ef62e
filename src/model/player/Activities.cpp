// Races, the outfit contest, fishing cups, pets' adventures, watched ads. The server resets the daily counters.
#include "model/bson/BSONFields.h"
#include "model/config/Avatar.h"
#include "model/config/CommonValues.h"
#include "model/config/Limits.h"
#include "model/config/TimeStamps.h"
#include "model/config/Times.h"
#include "model/config/rules/Minigames.h"
#include "model/data/EventDates.h"
#include "model/data/FishingTournamentRules.h"
#include "model/player/BestSetEntryData.h"
#include "model/player/PlayerData.h"
#include "model/player/RecordValues.h"
#include "model/requests/SessionRequests.h"
#include "model/transport/BrindleTime.h"

// ------------------------------------------------------------------------------------------------------------- races

std::int64_t PlayerData::StartRaceTimer(std::int64_t timestamp) {
    raceStartTime = DateTime::FromTicks(timestamp);
    return timestamp;
}

bool PlayerData::CanStartJetRaceToday() const {
    return jetRaceDailyRunsCount <
           (IsPlayerCurrentlyVIP() ? ConfigData::jetRacesADayForVIPs : ConfigData::jetRacesADay);
}

bool PlayerData::StartNewJetRace() {
    if (!CanStartJetRaceToday()) return false;
    jetRaceDailyRunsCount++;
    jetRaceRunsCount = Plus(jetRaceRunsCount, 1);
    return true;
}

bool PlayerData::ShouldItBeFreeJetRace() const {
    return accountAge >= ConfigData::ftueJanuary2021StartDateTime &&
           jetRaceRunsCount < ConfigData::jetRaceRacesFreeAmount;
}

// ------------------------------------------------------------------------------------------------- the outfit contest

bool PlayerData::HasBestSetVotesLeftToday() const { return bestSetDailyVotesCount < ConfigData::contestVotesADay; }

void PlayerData::ClearBestSetData() {
    lastRandomizedBestSets = {};
    bestSetDailyVotesCount = bestSetTotalVotesCount = 0;
    bestSetLastVoteTimeTicks = 0;
    myBestSetEntry = nullptr;
}

void PlayerData::UpdateMyBestSetEntry(std::shared_ptr<BestSetEntryData> entry) {
    ClearBestSetData();  // votes are counted anew for a new entry
    myBestSetEntry = std::move(entry);
}

void PlayerData::SetLastRandomizedBestSets(const std::vector<std::shared_ptr<BestSetEntryData>>& entries) {
    lastRandomizedBestSets = {};
    if (entries.size() == 2 && entries[0] && entries[1]) lastRandomizedBestSets = {entries[0], entries[1]};
}

void PlayerData::AddBestSetVoteCast() {
    bestSetDailyVotesCount = Plus(bestSetDailyVotesCount, 1);
    bestSetTotalVotesCount = Plus(bestSetTotalVotesCount, 1);
    bestSetLastVoteTimeTicks = EventDates::GetTheBestSetStartTime(false).ticks;
}

void PlayerData::SetLastKnownBestSetWinner(std::shared_ptr<BestSetEntryData> entry) {
    if (!entry) {
        entry = std::make_shared<BestSetEntryData>();
        entry->name = "-";
        entry->skinTone = ConfigData::defaultSkinColorIndex;
        entry->bodyExpression = AnimationNames::Idle;
        entry->faceExpression = AnimationNames::FaceHappy;
        entry->wornItems = {BlockType::Underwear};
        entry->entryTicks = EventDates::GetPreviousTheBestSetStartTime().ticks;
    }
    lastKnownBestSetWinner = std::move(entry);
}

// ------------------------------------------------------------------------------------------------------- fishing cups

bool PlayerData::IsFishingTournamentDataValid() const {
    return currentFishingCupRules >= 1 && currentFishingCupRules != std::numeric_limits<std::int64_t>::max() &&
           ConfigData::GetCurrentTimeStampSinceEpoch() < fishingCupEntryEndTimeEpoch;
}

bool PlayerData::IsPlayerCompetingInAFishingTournament() const {
    using namespace FishingTournamentRules;
    const bool isPro = GetCupTypeFromRuleSet(currentFishingCupRules) == FishingTournamentType::ProCup;
    return (isPro ? IsFishingProTournamentRunning() : IsFishingTournamentRunning()) && IsFishingTournamentDataValid();
}

std::int64_t PlayerData::GetCurrentFishingCupRules() {
    if (!IsFishingTournamentDataValid()) currentFishingCupRules = 0;
    return currentFishingCupRules;
}

void PlayerData::SetFishingTournamentData(std::int64_t rules, std::int64_t endTimeTicks) {
    fishingCupEntryEndTimeEpoch = ConfigData::GetTimeStampSinceEpoch(DateTime::FromTicks(endTimeTicks));
    currentFishingCupRules = rules;
    SetFishingTournamentClaimPending(FishingTournamentRules::GetCupTypeFromRuleSet(rules));
}

// A prize can be claimed until the next tournament begins.
void PlayerData::SetFishingTournamentClaimPending(FishingTournamentType cup) {
    if (cup > FishingTournamentType::ProCup) return;
    fishingTournamentClaimPending = int(cup);
    fishingTournamentPendingCupEndTicks = FishingTournamentRules::GetNextTournamentStartTimeTicks();
}

void PlayerData::ClearFishingTournamentClaimPending() {
    fishingTournamentClaimPending = -1;
    fishingTournamentPendingCupEndTicks = 0;
}

bool PlayerData::GetFishingTournamentClaimPending() const {
    return BrindleTime::Get().ticks < fishingTournamentPendingCupEndTicks && fishingTournamentClaimPending >= 0 &&
           fishingTournamentClaimPending <= int(FishingTournamentType::ProCup);
}

FishingTournamentType PlayerData::GetCurrentPendingFishingCup() const {
    return GetFishingTournamentClaimPending() ? FishingTournamentType(fishingTournamentClaimPending)
                                              : FishingTournamentType::END_OF_THE_ENUM;
}

TimeSpan PlayerData::GetFishingTournamentEntryEndTimeSpan() const {
    return TimeSpan::FromSeconds(double(fishingCupEntryEndTimeEpoch) - ConfigData::GetCurrentTimeStampSinceEpoch());
}

// ---------------------------------------------------------------------------------------------- pets, worlds, document

void PlayerData::SetPetsAdventureEndTime(std::int64_t endTimeTicks) {
    petsAdventureEndTimeEpoch = ConfigData::GetTimeStampSinceEpoch(DateTime::FromTicks(endTimeTicks));
}
bool PlayerData::CanStartNextPetsAdventure() const {
    return petsAdventureEndTimeEpoch < ConfigData::GetCurrentTimeStampSinceEpoch();
}

void PlayerData::SetAndSendWorldLoadArgs(const std::vector<std::int32_t>& args) {
    worldLoadArgs = args;
    OutgoingMessages::SendWorldLoadArgs(args);
}

void PlayerData::ActivityFields(BSONFields& fields) {
    fields("JR", jetRaceDailyRunsCount)("JRk", jetRaceRunsCount);
    fields("pE", petsAdventureEndTimeEpoch)("Bv", bestSetDailyVotesCount);
    if (!fields.IsReading()) {
        if (myBestSetEntry) fields.Document().Set("mBS", myBestSetEntry->GetAsBSON());
    } else if (const BSONValue* entry = fields.Document().Find("mBS");
               entry && entry->valueType() == BSONValue::ValueType::Object) {
        myBestSetEntry = std::make_shared<BestSetEntryData>(entry->objectValue());
    }
    if (fields.Have({"BTv", "BLV"})) fields("BTv", bestSetTotalVotesCount)("BLV", bestSetLastVoteTimeTicks);

    // One byte each, the highest first.
    std::int32_t* const counters[] = {&dailyAdsWatched, &dailyGemAdsWatched, &dailyAdTVAdsWatched, &vaeAdSlotsUnlocked,
                                      &vaeOrderAdSlotsUnlocked};
    std::uint64_t word = 0;
    for (int i = 0; i < 5; i++) word |= std::uint64_t(std::clamp(*counters[i], 0, 0xFF)) << (56 - 8 * i);
    auto number = std::int64_t(word);
    fields("ad", number);
    for (int i = 0; i < 5; i++) *counters[i] = std::int32_t(std::uint64_t(number) >> (56 - 8 * i) & 0xFF);

    if (fields.Have({"fE", "fR"})) {
        fields("fE", fishingCupEntryEndTimeEpoch)("fR", currentFishingCupRules);
        if (fields.IsReading() && !IsFishingTournamentDataValid())
            fishingCupEntryEndTimeEpoch = 0, currentFishingCupRules = 0;
    }
    if (fields.Have({"fC", "fCe"}))
        fields("fC", fishingTournamentClaimPending)("fCe", fishingTournamentPendingCupEndTicks);
}
