// The card game's standings, a list for each season, and the prizes at its end.
#include "localserver/answers/CardSeasons.h"

#include "localserver/Portrait.h"
#include "localserver/RequestTable.h"
#include "localserver/Sources.h"
#include "localserver/answers/Trophies.h"
#include "model/config/Limits.h"
#include "model/data/CardSeasonData.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"
#include "model/world/CollectableData.h"

namespace {
constexpr std::size_t longestStandings = ConfigData::cardSeasonMaxStandings;

constexpr const char* kind = "cardseasons";
std::string IdOf(std::int64_t season) { return std::to_string(season / TimeSpan::ticksPerDay); }

struct Place {
    std::string playerId;
    int rating;
};
std::vector<Place> PlacesIn(Server& server, std::int64_t season) {  // the best first, nobody without points
    std::vector<Place> places;
    const KeptDocument* standings = server.FindDocument(kind, IdOf(season));
    if (!standings) return places;
    for (const std::string& playerId : standings->content.Keys())
        if (const int rating = standings->content[playerId].int32Value(); rating > 0)
            places.push_back({playerId, rating});
    std::ranges::stable_sort(places, std::greater{}, &Place::rating);
    return places;
}
// From 0; a large number if the player isn't in the list.
int PlaceInSeason(const std::vector<Place>& places, const std::string& playerId) {
    const auto own = std::ranges::find(places, playerId, &Place::playerId);
    return own == places.end() ? std::numeric_limits<std::int32_t>::max() : int(own - places.begin());
}

void AnswerCardStandings(Session& session, const BSONObject& request) {
    const DateTime season = DateTime::FromTicks(request[NetStrings::Timestamp].int64Value());
    if (season != CardSeasonData::GetSeasonStart(season)) return session.Refuse(request);
    const auto places = PlacesIn(session.server, season.ticks);
    std::vector<std::string> names;
    std::vector<std::int32_t> ratings;
    for (const Place& each : places) {
        if (names.size() == longestStandings) break;
        const auto account = session.server.FindReadableAccount(each.playerId);
        names.push_back(account ? Portrait::NameInLists(*account) : "?");
        ratings.push_back(each.rating);
    }
    const int own = PlaceInSeason(places, session.account->id);
    const bool isListed = own < int(places.size());
    session.Send(Message("CSGL")
                     .Add(NetStrings::Success, true)
                     .Add(NetStrings::cardSeasonStandingsStringValues, names)
                     .Add(NetStrings::cardSeasonStandingsIntValues, ratings)
                     .AddIf(isListed, NetStrings::cardSeasonRating, isListed ? places[std::size_t(own)].rating : 0)
                     .AddIf(isListed, NetStrings::cardSeasonStanding, own));
}

using enum BlockType;
constexpr BlockType trophies[] = {CardSeasonsTrophyFirst, CardSeasonsTrophySecond, CardSeasonsTrophyThird};

std::vector<CollectableData> PrizesFor(const Account& account, int place) {
    std::vector<CollectableData> prizes;
    const auto add = [&](BlockType type, int amount, const InventoryRecord& record = nullptr) {
        prizes.emplace_back(type, std::int16_t(amount), InventoryKey(type).itemType, record);
    };
    for (const auto& [pack, amount] : CardSeasonData::GetEndRewards(account.record.GetCardLeague())) add(pack, amount);
    if (place < int(std::size(trophies)))
        add(trophies[place], 1, Engrave(trophies[place], account.name, account.record.cardSeasonStartTimestamp));
    if (place == 0) add(CardBackSpecial02Consumable, 1);
    return prizes;
}

const Source ENTRY{[] {
    Yield way{.things = {CardBackSpecial02Consumable}};
    for (const BlockType trophy : trophies) way.things.push_back(trophy);
    for (int league = 0; league <= int(CardLeagues::Diamond); league++)
        for (const auto& prize : CardSeasonData::GetEndRewards(CardLeagues(league))) way.things.push_back(prize.pack);
    return Yields{way};
}};

// Only once: the record then forgets the season.
void AnswerSeasonsPrizes(Session& session, const BSONObject& request) {
    PlayerData& player = session.account->record;
    if (!CardStandings::HasPrizes(player)) return session.Refuse(request);
    const int place = PlaceInSeason(PlacesIn(session.server, player.cardSeasonStartTimestamp), player.playerId);
    const std::vector<CollectableData> prizes = PrizesFor(*session.account, place);
    int newSlots = 0;
    for (const CollectableData& prize : prizes) {
        const InventoryKey key = prize.GetInventoryKey();
        newSlots += player.GetCount(key) == 0;
        const PickUpResult room = player.CanPlayerPick(key, prize.amount);
        const bool hasSlots = player.HasFreeSlots(newSlots);
        if (room == PickUpResult::All && hasSlots) continue;
        const bool isStackFull = hasSlots && room != PickUpResult::NoSpace;
        Message refusal("CSCR");
        refusal.Add(NetStrings::Success, false).Add(isStackFull ? "InStFull" : "InFULL", true);
        if (isStackFull) refusal.Add(NetStrings::CollectableData, prize.GetAsBSON());
        return session.Send(refusal);
    }
    BSONObject given;
    given.Set(NetStrings::Count, std::int32_t(prizes.size()));
    for (std::size_t i = 0; i < prizes.size(); i++) {
        player.AddFromCollectable(prizes[i]);
        given.Set("C" + std::to_string(i), prizes[i].GetAsBSON());
    }
    player.ClearCardSeasonData();
    session.account->isChanged = true;
    session.Send(Message("CSCR")
                     .Add(NetStrings::Success, true)
                     .Add(NetStrings::CollectableDataList, given)
                     .Add(NetStrings::cardSeasonStanding, place));
}

const RequestTable ENTRY{{"CSGL", AnswerCardStandings}, {"CSCR", AnswerSeasonsPrizes}};
}  // namespace

void CardStandings::Note(Server& server, const PlayerData& player) {
    if (player.cardSeasonStartTimestamp < 1) return;
    KeptDocument& standings = server.Document(kind, IdOf(player.cardSeasonStartTimestamp));
    standings.content.Set(player.playerId, player.cardSeasonRating);
    standings.isChanged = true;
}
bool CardStandings::HasPrizes(const PlayerData& player) {
    return player.cardSeasonStartTimestamp > 0 &&
           player.cardSeasonStartTimestamp != CardSeasonData::GetSeasonStart(BrindleTime::Get()).ticks;
}
