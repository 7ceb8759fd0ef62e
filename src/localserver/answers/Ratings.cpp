// What players think of a world, what it is for, and the lists that holograms show. A rating is kept with its day, for
// the week's lists.
#include "localserver/Newcomers.h"
#include "localserver/Pace.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/WorldRegister.h"
#include "model/config/Limits.h"
#include "model/config/rules/PlayerRules.h"
#include "model/items/Locks.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"

namespace {
constexpr int worldsOnPage = ConfigData::worldHologramPageSize;

BSONObject ListOfRatings(const World& world) {
    BSONObject list;
    list.Set("Count", std::int32_t(world.worldRatings.size()));
    for (std::size_t i = 0; i < world.worldRatings.size(); i++)
        list.Set("R" + std::to_string(i), world.worldRatings[i].GetAsBSON());
    return list;
}

struct Stars {
    Pace pace{.seconds = 1, .longestDelay = 10};  // each one sends all of the world's ratings to everybody there
};

void AnswerRating(Session& session, const BSONObject& request) {
    if (!session.isInside) return;
    const int rating = request["WRt"].int32Value();
    const PlayerData& player = session.account->record;
    World& world = session.room->world;
    constexpr int level = ConfigData::worldRatingExperienceLevelLimit;
    const bool mayRate = rating >= 1 && rating <= 5 && world.amountOfRatingBoardsInWorld > 0 &&
                         ConfigData::HasReachedLevel(player, level) && session.Of<Stars>().pace.Use();
    if (!mayRate) return session.Send(Message("GRtW"));
    auto own = std::ranges::find(world.worldRatings, player.playerId, &RatingPair::userId);
    if (own == world.worldRatings.end()) {
        own = world.worldRatings.emplace(own);
        own->userId = player.playerId;
    }
    own->rating = rating;
    KeptDocument& days = session.server.Document("ratings", world.worldName);
    const BSONValue* last = days.content.Find(player.playerId);
    const bool isAgain = last && last->dateTimeValue().Date() == BrindleTime::Get().Date();
    if (!isAgain) CountDeed(session, {ExtraArgsType::Rate, 1, {}, world.worldName});
    days.content.Set(player.playerId, BrindleTime::Get());
    days.isChanged = true;
    session.server.Of<WorldRegister>().Note(*session.room);
    session.Send(Message("GRtW").Add(NetStrings::Success, true));
    session.room->Tell(Message("RLU").Add("RL", ListOfRatings(world)));
}

// Without a board there are no ratings.
void CountRatingBoards(Room& room, double) {
    World& world = room.world;
    const int count = int(world.GetMapPointsOfBlockType(BlockType::RatingBoard).size());
    if (count == world.amountOfRatingBoardsInWorld) return;
    world.amountOfRatingBoardsInWorld = count;
    if (count == 0) world.worldRatings.clear();
    room.Tell(Message("RatingBoardCountChanged").Add(NetStrings::Count, count));
}
const RoomClock ENTRY{CountRatingBoards};

void AnswerWorldTag(Session& session, const BSONObject& request) {
    const auto tag = WorldTag(request["TagToSet"].int32Value());
    if (!session.isInside || tag < WorldTag::None || tag > WorldTag::Fishing) return;
    World& world = session.room->world;
    const ILockWorld* lock = world.lockWorldDataHelper.get();
    if (!lock || lock->playerWhoOwnsLockId != session.account->id) return;
    const bool isClansAgain = tag == WorldTag::None && world.clanID > 0;  // that one can't be chosen
    world.currentWorldTag = isClansAgain ? WorldTag::Clan : tag;
    session.room->Tell(Message("SetWorldTag").Add("TagToSet", world.currentWorldTag));
}

// --- Holograms

void SendPage(Session& session, const char* id, const BSONObject& request, const std::vector<std::string>& names,
              DateTime weekDate = {}) {
    const WorldRegister& worlds = session.server.Of<WorldRegister>();
    const int pages = (int(names.size()) + worldsOnPage - 1) / worldsOnPage;
    const int page = std::clamp(request[NetStrings::IndexKey].int32Value(), 0, std::max(0, pages - 1));
    const std::size_t first = std::size_t(page * worldsOnPage), end = std::min(names.size(), first + worldsOnPage);
    BSONObject answer = Message(id).Add("Count", std::int32_t(end - first)).Add(NetStrings::IndexKey, pages);
    for (std::size_t i = first; i < end; i++) {
        BSONObject world = worlds.Described(names[i]);
        if (weekDate != DateTime{}) world.Set("WorldOfTheWeekDate", weekDate);
        answer.Set(NetStrings::WorldKey + std::to_string(i - first), std::move(world));
    }
    session.Send(answer);
}

void AnswerOwnWorlds(Session& session, const BSONObject& request) {
    std::vector<std::string> own;
    for (const auto& [name, world] : session.server.Of<WorldRegister>().All())
        if (world.owner == session.account->id) own.push_back(name);
    SendPage(session, "GWLW", request, own);
}
void AnswerFavoriteWorlds(Session& session, const BSONObject& request) {
    SendPage(session, "GFHW", request, session.account->record.favoriteWorldList);
}

// Those that were rated best in the last seven days: the sum counts, so many good ratings beat a single one.
void AnswerWorldsOfWeek(Session& session, const BSONObject& request) {
    const DateTime now = BrindleTime::Get();
    std::vector<std::pair<int, std::string>> rated;
    for (const auto& [name, world] : session.server.Of<WorldRegister>().All())
        if (const int sum = world.Since(now.AddDays(-7)).sum; sum > 0) rated.emplace_back(-sum, name);
    std::ranges::sort(rated);
    std::vector<std::string> names;
    for (const auto& [sum, name] : rated) names.push_back(name);
    SendPage(session, "GWoHW", request, names, now);
}

const Gifts ENTRY{{BlockType::RatingBoard, 1}, {BlockType::WorldHologram, 1}, {BlockType::FavouriteWorldsProp, 1}};
const RequestTable ENTRY{{"GRtW", AnswerRating},
                         {"SetWorldTag", AnswerWorldTag},
                         {"GWLW", AnswerOwnWorlds},
                         {"GFHW", AnswerFavoriteWorlds},
                         {"GWoHW", AnswerWorldsOfWeek}};
}  // namespace
