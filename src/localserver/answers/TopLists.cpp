// The menu's lists of the best worlds. Worlds without ratings stay closed.
#include <map>

#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Ratings.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"

namespace {
constexpr int longestList = 50;
constexpr int daysOfPeriods[] = {7, 30, 365'000};

struct DatedRating {
    std::string worldName;
    DateTime day;
    int rating = 0;
};
std::vector<DatedRating> AllRatings(Server& server) {
    std::vector<DatedRating> all;
    for (const std::string& name : server.KnownWorlds()) {
        const KeptDocument* ratings = server.FindDocument("ratings", name);
        if (!ratings || ratings->content.Count() == 0) continue;
        const BSONObject& days = ratings->content;
        for (const RatingPair& each : server.OpenRoom(name, BasicWorldBiome::Forest).world.worldRatings)
            if (const BSONValue* day = days.Find(each.userId)) all.push_back({name, day->dateTimeValue(), each.rating});
    }
    return all;
}

DateTime MondayOf(DateTime day) { return day.Date().AddDays(-(day.DayOfWeek() + 6) % 7); }

const World& WorldOf(Server& server, const std::string& name) {
    return server.OpenRoom(name, BasicWorldBiome::Forest).world;
}
bool HasTag(const World& world, const BSONObject& request) {
    const std::int32_t tag = request["TlTf"].int32Value();
    return tag == 0 || std::int32_t(world.currentWorldTag) == tag;
}

void Send(Session& session, const char* id, const std::vector<BSONObject>& worlds) {
    const auto count = std::min(int(worlds.size()), longestList);
    BSONObject answer = Message(id).Add("Count", count).Document();
    for (int i = 0; i < count; i++) answer.Set(NetStrings::WorldKey + std::to_string(i), worlds[std::size_t(i)]);
    session.Send(answer);
}

// The sum counts, so many good ratings beat a single one.
void AnswerTopList(Session& session, const BSONObject& request) {
    const int period = std::clamp(request["GTLT"].int32Value(), 0, 2);
    const DateTime first = BrindleTime::Get().AddDays(-daysOfPeriods[period]);
    struct Score {
        int sum = 0, count = 0;
    };
    std::map<std::string, Score> scores;
    for (const DatedRating& each : AllRatings(session.server))
        if (each.day >= first) scores[each.worldName].sum += each.rating, scores[each.worldName].count++;
    std::multimap<int, BSONObject, std::greater<>> ranked;
    for (const auto& [name, score] : scores) {
        const World& world = WorldOf(session.server, name);
        if (!HasTag(world, request)) continue;
        BSONObject described = Described(world);
        described.Set("RatingAverage", double(score.sum) / score.count);
        described.Set("RatingCount", std::int32_t(score.count));
        ranked.emplace(score.sum, std::move(described));
    }
    std::vector<BSONObject> worlds;
    for (const auto& [sum, described] : ranked) worlds.push_back(described);
    Send(session, "GTL", worlds);
}

void AnswerWorldsOfTheWeek(Session& session, const BSONObject& request) {
    std::vector<BSONObject> worlds;
    for (const HonouredWorld& each : WorldsOfTheWeek(session.server)) {
        const World& world = WorldOf(session.server, each.name);
        if (!HasTag(world, request)) continue;
        worlds.push_back(Described(world));
        worlds.back().Set("WorldOfTheWeekDate", each.monday);
    }
    Send(session, "GWotW", worlds);
}

void AnswerRatingStatus(Session&, const BSONObject&) {}  // each list is reckoned anew

const RequestTable ENTRY{{"GTL", AnswerTopList}, {"GWotW", AnswerWorldsOfTheWeek}, {"UWRs", AnswerRatingStatus}};
}  // namespace

std::vector<HonouredWorld> WorldsOfTheWeek(Server& server) {
    std::map<DateTime, std::map<std::string, int>, std::greater<>> weeks;
    for (const DatedRating& each : AllRatings(server)) weeks[MondayOf(each.day)][each.worldName] += each.rating;
    std::vector<HonouredWorld> honoured;
    for (const auto& [monday, sums] : weeks) {
        const auto best = std::ranges::max_element(sums, {}, [](const auto& entry) { return entry.second; });
        honoured.push_back({best->first, monday});
    }
    return honoured;
}

int WeekNumber(DateTime monday) { return int(monday.ticks / TimeSpan::ticksPerDay / 7); }
