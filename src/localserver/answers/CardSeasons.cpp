// The card game's standings, a list for each season, and the prizes at its end.
#include "localserver/answers/CardSeasons.h"

#include "localserver/Portrait.h"
#include "localserver/RequestTable.h"
#include "model/config/Limits.h"
#include "model/data/CardSeasonData.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"
#include "model/world/CollectableData.h"

namespace {
constexpr std::size_t longestStandings = ConfigData::cardSeasonMaxStandings;

KeptDocument& SeasonOf(Server& server, std::int64_t season) {
    return server.Document("cardseasons", std::to_string(season / TimeSpan::ticksPerDay));
}
struct Place {
    std::string playerId;
    int rating;
};
std::vector<Place> Ranked(const KeptDocument& standings) {  // the best first
    std::vector<Place> places;
    for (const std::string& playerId : standings.content.Keys())
        places.push_back({playerId, standings.content[playerId].int32Value()});
    std::ranges::stable_sort(places, std::greater{}, &Place::rating);
    return places;
}
// From 0; a large number for who isn't in the list.
int PlaceInSeason(const std::vector<Place>& places, const std::string& playerId) {
    const auto own = std::ranges::find(places, playerId, &Place::playerId);
    return own == places.end() ? std::numeric_limits<std::int32_t>::max() : int(own - places.begin());
}

void AnswerCardStandings(Session& session, const BSONObject& request) {
    const DateTime season = DateTime::FromTicks(request[NetStrings::Timestamp].int64Value());
    if (season != CardSeasonData::GetSeasonStart(season)) return session.Refuse(request);
    const auto places = Ranked(SeasonOf(session.server, season.ticks));
    std::vector<std::string> names;
    std::vector<std::int32_t> ratings;
    for (const Place& each : places) {
        if (names.size() == longestStandings) break;
        const auto account = session.server.FindAccount(each.playerId);
        names.push_back(account ? Portrait::NameInLists(*account) : "?");
        ratings.push_back(each.rating);
    }
    const int own = PlaceInSeason(places, session.account->record.playerId);
    const bool isListed = own < int(places.size());
    session.Send(Message("CSGL")
                     .Add(NetStrings::Success, true)
                     .Add(NetStrings::cardSeasonStandingsStringValues, names)
                     .Add(NetStrings::cardSeasonStandingsIntValues, ratings)
                     .AddIf(isListed, NetStrings::cardSeasonRating, isListed ? places[std::size_t(own)].rating : 0)
                     .AddIf(isListed, NetStrings::cardSeasonStanding, own)
                     .Document());
}

// Once: the record forgets the season with it.
void AnswerSeasonsPrizes(Session& session, const BSONObject& request) {
    PlayerData& player = session.account->record;
    if (!CardStandings::HasPrizes(player)) return session.Refuse(request);
    const auto prizes = CardSeasonData::GetEndRewards(player.GetCardLeague());
    int newSlots = 0;
    for (const auto& [pack, amount] : prizes) {
        const InventoryKey key(pack);
        newSlots += player.GetCount(key) == 0;
        const PickUpResult room = player.CanPlayerPick(key, amount);
        const bool hasSlots = newSlots <= player.GetCurrentFreeSlotsCount();
        if (room == PickUpResult::All && hasSlots) continue;
        const bool isStackFull = hasSlots && room != PickUpResult::NoSpace;
        Message refusal("CSCR");
        refusal.Add(NetStrings::Success, false).Add(isStackFull ? "InStFull" : "InFULL", true);
        if (isStackFull)
            refusal.Add(NetStrings::CollectableData,
                        CollectableData(pack, std::int16_t(amount), key.itemType).GetAsBSON());
        return session.Send(refusal.Document());
    }
    BSONObject given;
    given.Set(NetStrings::Count, std::int32_t(prizes.size()));
    for (std::size_t i = 0; i < prizes.size(); i++) {
        const InventoryKey key(prizes[i].pack);
        session.account->Add(key, prizes[i].amount);
        given.Set("C" + std::to_string(i),
                  CollectableData(key.blockType, std::int16_t(prizes[i].amount), key.itemType).GetAsBSON());
    }
    const auto places = Ranked(SeasonOf(session.server, player.cardSeasonStartTimestamp));
    player.ClearCardSeasonData();
    session.account->isChanged = true;
    session.Send(Message("CSCR")
                     .Add(NetStrings::Success, true)
                     .Add(NetStrings::CollectableDataList, given)
                     .Add(NetStrings::cardSeasonStanding, PlaceInSeason(places, player.playerId))
                     .Document());
}

const RequestTable ENTRY{{"CSGL", AnswerCardStandings}, {"CSCR", AnswerSeasonsPrizes}};
}  // namespace

void CardStandings::Note(Server& server, const PlayerData& player) {
    if (player.cardSeasonStartTimestamp < 1) return;
    KeptDocument& standings = SeasonOf(server, player.cardSeasonStartTimestamp);
    standings.content.Set(player.playerId, player.cardSeasonRating);
    standings.isChanged = true;
}
bool CardStandings::HasPrizes(const PlayerData& player) {
    return player.cardSeasonStartTimestamp > 0 &&
           player.cardSeasonStartTimestamp != CardSeasonData::GetSeasonStart(BrindleTime::Get()).ticks;
}
