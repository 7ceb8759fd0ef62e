// The best catches of each species, and the cups at weekends. To take part in a cup, players buy a ticket for some
// minutes; each ticket starts at zero, and the best one counts.
#include "base/EnumNames.h"
#include "localserver/Portrait.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/Sources.h"
#include "localserver/answers/Catches.h"
#include "localserver/answers/Trophies.h"
#include "model/config/TimeStamps.h"
#include "model/config/rules/Fishing.h"
#include "model/data/FishingTournamentRules.h"
#include "model/items/Trophies.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"

namespace {
using namespace FishingTournamentRules;
constexpr int longestList = 100, recordsInList = 10;
constexpr std::int64_t week = 7 * TimeSpan::ticksPerDay;

struct Score {
    std::string playerId;
    double weight = 0;      // the best fish, or the best ticket's sum
    std::int64_t time = 0;  // of the best fish
    double ofThisTicket = 0;
    int catches = 0;

    void Fields(BSONFields& fields) {
        fields("weight", weight)("time", time)("ofThisTicket", ofThisTicket)("catches", catches);
    }
};
// The scores of one list, by player id.
class Scores {
public:
    explicit Scores(KeptDocument& document) : document(document) {}

    Score Of(const std::string& playerId) const {
        Score score{playerId};
        if (const BSONValue* entry = document.content.Find(playerId)) {
            const BSONObject fields(*entry);
            BSONFields reading = BSONFields::Reading(fields);
            score.Fields(reading);
        }
        return score;
    }
    void Set(Score score) {
        BSONObject entry;
        BSONFields writing = BSONFields::Writing(entry);
        score.Fields(writing);
        document.content.Set(score.playerId, entry);
        document.isChanged = true;
    }
    std::vector<Score> Ranked() const {  // the heaviest first
        std::vector<Score> all;
        for (const std::string& playerId : document.content.Keys())
            if (const Score score = Of(playerId); score.weight > 0) all.push_back(score);
        std::ranges::stable_sort(all, std::greater{}, &Score::weight);
        return all;
    }
    int PlaceOf(const std::string& playerId) const {  // from 0; -1 for none
        const double own = Of(playerId).weight;
        if (own <= 0) return -1;
        int before = 0;
        bool isLater = false;  // of two with the same weight, the first in the list is ahead
        for (int i = 0; i < document.content.Count(); i++) {
            const bool isOwn = document.content.Key(i) == playerId;
            const double weight = BSONObject(document.content.At(i))["weight"].doubleValue();
            before += weight > own || (weight == own && !isOwn && !isLater);
            isLater |= isOwn;
        }
        return before;
    }

private:
    KeptDocument& document;
};

Scores RecordsOf(Server& server, FishTypes species) {
    return Scores(server.Document("fishrecords", std::string(NameOf(species))));
}
Scores StandingsOf(Server& server, FishingTournamentType cup, std::int64_t start) {
    return Scores(server.Document("fishingcups", fmt::format("{}of{}", NameOf(cup), start / TimeSpan::ticksPerDay)));
}
std::string NameOfPlayer(Server& server, const std::string& playerId) {
    const auto account = server.FindReadableAccount(playerId);
    return account ? Portrait::NameInLists(*account) : "?";
}

// --- What the cups allow, cost and bring

template <class... Rules>
constexpr std::int64_t SetOf(Rules... rules) {
    return ((std::int64_t(1) << int(rules)) | ...);
}
struct Cup {
    std::int64_t rules;
    int fee, minutes;
    std::vector<std::int32_t> prizes;  // for each range of places
};
const Cup& TheCup(FishingTournamentType cup) {
    using enum FishingTournamentRule;
    constexpr std::int64_t small = SetOf(SizeTinyAllowed, SizeSmallAllowed, SizeMediumAllowed),
                           large = SetOf(SizeLargeAllowed, SizeHugeAllowed),
                           common = SetOf(TypeHerringAllowed, TypeKingfishAllowed, TypeButterflyfishAllowed,
                                          TypeGoldfishAllowed, TypeDumbFishAllowed),
                           rare = SetOf(TypeCarpAllowed, TypeHalibutAllowed, TypePiranhaAllowed),
                           rarest = SetOf(TypeSeaAnglerAllowed, TypeTunaAllowed, TypeAcidPufferAllowed);
    static const Cup cups[] = {{SetOf(TournamentBabyCup, RodBambooAllowed, RodFiberglassAllowed) | small | common,
                                5,
                                10,
                                {1000, 600, 400, 200, 100, 50, 25}},
                               {SetOf(TournamentFishermansCup, FishingGearAllowed, RodBambooAllowed,
                                      RodFiberglassAllowed, RodCarbonFiberAllowed) |
                                    small | large | common | rare,
                                10,
                                15,
                                {4000, 2500, 1500, 800, 400, 200, 100}},
                               {SetOf(TournamentProCup, FishingGearAllowed, RodBambooAllowed, RodFiberglassAllowed,
                                      RodCarbonFiberAllowed, RodTitaniumAllowed) |
                                    small | large | common | rare | rarest,
                                20,
                                20,
                                {10000, 6000, 4000, 2000, 1000, 500, 250}}};
    return cups[int(cup)];
}
FishingTournamentType CupIn(const BSONObject& request) {
    const int cup = request[NetStrings::fishingTournamentType].int32Value();
    if (cup < 0 || cup >= int(FishingTournamentType::END_OF_THE_ENUM)) throw BSONError("there is no such cup");
    return FishingTournamentType(cup);
}

bool IsOpen(FishingTournamentType cup) {
    return cup == FishingTournamentType::ProCup ? IsFishingProTournamentRunning() : IsFishingTournamentRunning();
}
// The start of the cup's last tournament. With `isOver`, of the last one that has ended.
std::int64_t LastStart(FishingTournamentType cup, bool isOver) {
    const bool isPro = cup == FishingTournamentType::ProCup;
    const std::int64_t newest = isPro ? GetLastProTournamentStartTimeTicks() : GetNextTournamentStartTimeTicks() - week;
    if (!isOver || !IsOpen(cup)) return newest;
    std::int64_t start = newest - week;
    while (isPro && ConfigData::GetWeekNumberOfMonth(DateTime::FromTicks(start)) != 3) start -= week;
    return start;
}

bool CountsFor(const PlayerData& player, std::int64_t rules, BlockType fish) {
    const auto isAllowed = [rules](FishingTournamentRule rule) { return GetIsRuleEnabled(rule, rules); };
    const BlockType rod = player.hotSpotsBlockTypes[AnimationHotSpots::TopArmItem];
    const auto gear = FishingData::GetGearFactors(player.hotSpotsBlockTypes);
    const bool isHelped =
        gear.moveSpeed != 1 || gear.pullStrength != 1 || gear.runFrequency != 1 || gear.reelingSpeed != 1;
    return isAllowed(GetFishTypeRuleBasedOnFishType(FishingData::GetFishTypeByBlockType(fish))) &&
           isAllowed(GetFishSizeRuleBasedOnFishSize(FishingData::GetFishSizeByBlockType(fish))) &&
           isAllowed(GetRodTypeRuleBasedOnRodType(FishingData::GetFishingRodTypeByBlockType(rod))) &&
           (!isHelped || isAllowed(FishingTournamentRule::FishingGearAllowed));
}

// --- Records

void AnswerRecords(Session& session, const BSONObject& request) {
    const auto species = FishTypes(request[NetStrings::InventoryKey].int32Value());
    if (!FishingData::IsFish(species)) return session.Refuse(request);
    const Scores records = RecordsOf(session.server, species);
    auto ranked = records.Ranked();
    if (ranked.size() > recordsInList) ranked.resize(recordsInList);
    std::vector<std::string> names;
    std::vector<std::int64_t> times;
    Message answer("FFTR");
    answer.Add(NetStrings::Success, true).Add(NetStrings::InventoryKey, species);
    for (const Score& each : ranked) {
        answer.Add(NetStrings::fishingRecordsDoubleValues + std::to_string(names.size()), each.weight);
        names.push_back(NameOfPlayer(session.server, each.playerId));
        times.push_back(each.time);
    }
    const Score own = records.Of(session.account->id);
    session.Send(answer.Add(NetStrings::fishingRecordsStringValues, names)
                     .Add(NetStrings::fishingRecordsLongValues, times)
                     .AddIf(own.weight > 0, NetStrings::personalRecord, own.weight)
                     .AddIf(own.weight > 0, NetStrings::Timestamp, own.time));
}

void AnswerOwnRecords(Session& session, const BSONObject&) {
    std::vector<std::int32_t> species, places;
    for (int type = 0; type <= int(FishTypes::Crab); type++) {
        if (!FishingData::IsFish(FishTypes(type))) continue;
        const int place = RecordsOf(session.server, FishTypes(type)).PlaceOf(session.account->id);
        species.push_back(type);
        places.push_back(place < 0 ? std::numeric_limits<std::int32_t>::max() : place);
    }
    session.Send(Message("FgmR")
                     .Add(NetStrings::Success, true)
                     .Add(NetStrings::InventoryKey, species)
                     .Add(NetStrings::personalRecord, places));
}

// --- Cups

void AnswerStandings(Session& session, const BSONObject& request) {
    const FishingTournamentType cup = CupIn(request);
    const Scores scores = StandingsOf(session.server, cup, LastStart(cup, false));
    const std::string& me = session.account->id;
    std::vector<std::string> names;
    std::vector<std::int32_t> catches;
    Message answer("FtSt");
    answer.Add(NetStrings::Success, true);
    for (const Score& each : scores.Ranked()) {
        if (int(names.size()) == longestList) break;
        answer.Add(NetStrings::fishingTournamentStandingsDoubleValues + std::to_string(names.size()), each.weight);
        names.push_back(NameOfPlayer(session.server, each.playerId));
        catches.push_back(each.catches);
    }
    const int place = scores.PlaceOf(me);
    const Score own = scores.Of(me);
    session.Send(answer.Add(NetStrings::fishingTournamentStandingsStringValues, names)
                     .Add(NetStrings::fishingTournamentStandingsIntValues, catches)
                     .AddIf(place >= 0, NetStrings::fishingTournamentStanding, place)
                     .AddIf(place >= 0, NetStrings::fishingTournamentTotalWeight, own.weight)
                     .AddIf(place >= 0, NetStrings::fishingTournamentTotalCatches, own.catches));
}

void AnswerFacts(Session& session, const BSONObject& request) {
    std::vector<std::int64_t> rules;
    std::vector<std::int32_t> fees, minutes;
    std::vector<std::string> winners;
    BSONObject prizes;
    for (int i = 0; i < int(FishingTournamentType::END_OF_THE_ENUM); i++) {
        const auto type = FishingTournamentType(i);
        const Cup& cup = TheCup(type);
        rules.push_back(cup.rules);
        fees.push_back(cup.fee);
        minutes.push_back(cup.minutes);
        prizes.Set("P" + std::to_string(i), cup.prizes);
        const auto last = StandingsOf(session.server, type, LastStart(type, true)).Ranked();
        winners.push_back(last.empty() ? "-" : NameOfPlayer(session.server, last.front().playerId));
    }
    const auto isWanted = [&](const char* key) { return request.ContainsKey(key); };
    session.Send(Message("FtGP")
                     .AddIf(isWanted("FtR"), NetStrings::fishingTournamentRules, rules)
                     .AddIf(isWanted("FtF"), NetStrings::fishingTournamentFees, fees)
                     .AddIf(isWanted("FtD"), NetStrings::fishingTournamentDurations, minutes)
                     .AddIf(isWanted("FtP"), NetStrings::fishingTournamentPrizes, prizes)
                     .AddIf(isWanted("FtWi"), NetStrings::fishingTournamentWinners, winners));
}

// Empty if the player may buy a ticket.
const char* ReasonAgainst(const PlayerData& player, FishingTournamentType cup) {
    const FishingTournamentType entered = player.GetCurrentPendingFishingCup();
    const std::int64_t end = BrindleTime::Get().ticks + TheCup(cup).minutes * 60 * TimeSpan::ticksPerSecond;
    if (!IsOpen(cup) || end > GetCurrentTournamentEndTimeTicks()) return "TOURNAMENT_NOTIME_ENDING";
    if (entered != cup && entered != FishingTournamentType::END_OF_THE_ENUM) return "TOURNAMENT_ONE_CUP_A_WEEK";
    if (player.IsFishingTournamentDataValid()) return "TOURNAMENT_TICKET_STILL_VALID";
    return player.CanPlayerAffordRediDorePrice(TheCup(cup).fee) ? "" : "NOT_ENOUGH_REDIDORES";
}
void AnswerTicket(Session& session, const BSONObject& request) {
    const FishingTournamentType cup = CupIn(request);
    PlayerData& player = session.account->record;
    Message answer("FtJ");
    answer.Add(NetStrings::fishingTournamentType, cup);
    if (const std::string reason = ReasonAgainst(player, cup); !reason.empty())
        return session.Send(answer.Add(NetStrings::Success, false).Add(NetStrings::ErrorReason, reason));
    const Cup& bought = TheCup(cup);
    player.UseRediDoresIfPossible(bought.fee);
    const std::int64_t end = BrindleTime::Get().ticks + bought.minutes * 60 * TimeSpan::ticksPerSecond;
    player.SetFishingTournamentData(bought.rules, end);
    session.account->isChanged = true;
    Scores scores = StandingsOf(session.server, cup, LastStart(cup, false));
    Score own = scores.Of(player.playerId);
    own.ofThisTicket = 0;
    scores.Set(own);
    session.Send(answer.Add(NetStrings::Success, true)
                     .Add(NetStrings::Timestamp, end)
                     .Add(NetStrings::fishingTournamentRules, bought.rules)
                     .Add(NetStrings::RediDoreAmount, bought.fee));
}

void AnswerTicketOver(Session& session, const BSONObject&) {
    const PlayerData& player = session.account->record;
    const FishingTournamentType cup = player.GetCurrentPendingFishingCup();
    if (cup == FishingTournamentType::END_OF_THE_ENUM) return session.Send(Message("FtEo"));
    const Scores scores = StandingsOf(session.server, cup, LastStart(cup, false));
    const Score own = scores.Of(player.playerId);
    BSONObject sums;
    sums.Set("0", own.ofThisTicket);
    sums.Set("1", own.weight);
    session.Send(Message("FtEo")
                     .Add(NetStrings::fishingTournamentType, cup)
                     .Add(NetStrings::fishingTournamentStandingsDoubleValues, sums)
                     .Add(NetStrings::fishingTournamentStanding, scores.PlaceOf(player.playerId)));
}

const Source ENTRY{[] {
    Yield way;
    for (int cup = 0; cup < int(FishingTournamentType::END_OF_THE_ENUM); cup++)
        for (int place = 0; place < 3; place++) way.things.push_back(GetTrophy(FishingTournamentType(cup), place));
    return Yields{way};
}};

// Only once; later requests succeed without a prize.
void AnswerPrize(Session& session, const BSONObject&) {
    PlayerData& player = session.account->record;
    const FishingTournamentType cup = player.GetCurrentPendingFishingCup();
    Message answer("FtCP");
    if (cup == FishingTournamentType::END_OF_THE_ENUM || IsOpen(cup))
        return session.Send(answer.Add(NetStrings::Success, true));
    const int place = StandingsOf(session.server, cup, LastStart(cup, true)).PlaceOf(player.playerId);
    const auto range = std::ranges::find_if(
        prizeRanges, [place](const PrizeRange& each) { return place >= each.first && place <= each.last; });
    const int gems = range == prizeRanges.end() ? 0 : TheCup(cup).prizes[std::size_t(range - prizeRanges.begin())];
    const InventoryKey trophy(GetTrophy(cup, place));
    if (trophy.blockType != BlockType::None) {
        const PickUpResult room = player.CanPlayerPick(trophy, 1);
        if (room != PickUpResult::All)
            return session.Send(answer.Add(NetStrings::Success, false)
                                    .Add(NetStrings::ErrorReason,
                                         room == PickUpResult::NoSpace ? "INVENTORY_FULL_LONG" : "STACK_OF_ITEM_FULL")
                                    .Add(trophy));
        const InventoryRecord record = Engrave(trophy.blockType, session.account->name, BrindleTime::Get().ticks);
        session.account->Add(trophy, 1, record);
        answer.Add(trophy).Add(record);
    }
    player.AddGems(gems);
    player.ClearFishingTournamentClaimPending();
    session.account->isChanged = true;
    session.Send(answer.Add(NetStrings::Success, true)
                     .Add(NetStrings::fishingTournamentType, cup)
                     .Add(NetStrings::fishingTournamentStanding, place)
                     .Add(NetStrings::GemAmount, gems));
}

// --- A fish on the wall shows its owner's best catch

void AnswerTrophy(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    auto* trophy = As<ITrophyFish>(session.room->world.GetWorldItemData(p));
    if (!trophy || trophy->playerID.empty()) return;
    const FishTypes species = ConfigData::GetFishSpeciesTypeByTrophyBlockType(trophy->blockType);
    const Score best = RecordsOf(session.server, species).Of(trophy->playerID);
    trophy->weight = float(best.weight);
    trophy->caughtTimeTicks = best.time;
    trophy->lastUpdateTimeTicks = BrindleTime::Get().ticks;
    trophy->playerName = NameOfPlayer(session.server, trophy->playerID);
    session.room->TellItem(p, session.account->id);
}

const RequestTable ENTRY{{"FFTR", AnswerRecords}, {"FgmR", AnswerOwnRecords}, {"FtSt", AnswerStandings},
                         {"FtGP", AnswerFacts},   {"FtJ", AnswerTicket},      {"FtEo", AnswerTicketOver},
                         {"FtCP", AnswerPrize},   {"tUp", AnswerTrophy}};
}  // namespace

bool RankCatch(Session& session, BlockType fish, double weight, Message& answer) {
    const PlayerData& player = session.account->record;
    const std::int64_t now = BrindleTime::Get().ticks;
    Scores records = RecordsOf(session.server, FishingData::GetFishTypeByBlockType(fish));
    Score best = records.Of(player.playerId);
    const bool isBest = weight > best.weight;
    if (isBest) {
        best.weight = weight;
        best.time = now;
        records.Set(best);
    }
    const int place = isBest ? records.PlaceOf(player.playerId) : -1;
    answer.Add(NetStrings::newPersonalRecord, isBest)
        .Add(NetStrings::newWorldRecord, place < recordsInList ? place : -1)
        .Add(NetStrings::personalRecord, best.weight)
        .Add(NetStrings::worldRecord, records.Ranked().front().weight);

    if (!player.IsPlayerCompetingInAFishingTournament() || !CountsFor(player, player.currentFishingCupRules, fish))
        return false;
    const FishingTournamentType cup = GetCupTypeFromRuleSet(player.currentFishingCupRules);
    Scores scores = StandingsOf(session.server, cup, LastStart(cup, false));
    Score own = scores.Of(player.playerId);
    own.ofThisTicket += weight;
    own.weight = std::max(own.weight, own.ofThisTicket);
    own.catches++;
    scores.Set(own);
    answer.Add(NetStrings::fishQualifiesForTournament, true)
        .Add(NetStrings::fishingTournamentStanding, scores.PlaceOf(player.playerId))
        .Add(NetStrings::fishingTournamentTotalWeight, own.ofThisTicket);
    return true;
}
