// The menu's lists of the best worlds. Worlds without ratings aren't in them.
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/WorldRegister.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"

namespace {
constexpr int longestList = 50;
constexpr int daysOfPeriods[] = {7, 30, 365'000};

bool HasTag(const WorldRegister::Entry& world, const BSONObject& request) {
    const std::int32_t tag = request["TlTf"].int32Value();
    return tag == 0 || std::int32_t(world.tag) == tag;
}

void Send(Session& session, const char* id, const std::vector<BSONObject>& worlds) {
    const auto count = std::min(int(worlds.size()), longestList);
    BSONObject answer = Message(id).Add("Count", count);
    for (int i = 0; i < count; i++) answer.Set(NetStrings::WorldKey + std::to_string(i), worlds[std::size_t(i)]);
    session.Send(answer);
}

// The sum counts, so many good ratings beat a single one.
void AnswerTopList(Session& session, const BSONObject& request) {
    const int period = std::clamp(request["GTLT"].int32Value(), 0, 2);
    const DateTime first = BrindleTime::Get().AddDays(-daysOfPeriods[period]);
    const WorldRegister& all = session.server.Of<WorldRegister>();
    struct Rated {
        WorldRegister::Score score;
        const std::string* name;
    };
    std::vector<Rated> ranked;
    for (const auto& [name, world] : all.All())
        if (const auto score = world.Since(first); score.count > 0 && HasTag(world, request))
            ranked.push_back({score, &name});
    std::ranges::stable_sort(ranked, std::greater(), [](const Rated& each) { return each.score.sum; });
    ranked.resize(std::min(ranked.size(), std::size_t(longestList)));
    std::vector<BSONObject> worlds;
    for (const auto& [score, name] : ranked) {
        worlds.push_back(all.Described(*name));
        worlds.back().Set("RatingAverage", double(score.sum) / score.count);
        worlds.back().Set("RatingCount", std::int32_t(score.count));
    }
    Send(session, "GTL", worlds);
}

void AnswerWorldsOfTheWeek(Session& session, const BSONObject& request) {
    WorldRegister& all = session.server.Of<WorldRegister>();
    std::vector<BSONObject> worlds;
    for (const auto& [name, monday] : all.WorldsOfTheWeek()) {
        if (!HasTag(all.All().at(name), request)) continue;
        worlds.push_back(all.Described(name));
        worlds.back().Set("WorldOfTheWeekDate", monday);
    }
    Send(session, "GWotW", worlds);
}

void AnswerRatingStatus(Session&, const BSONObject&) {}  // each list is worked out when it is asked for

const RequestTable ENTRY{{"GTL", AnswerTopList}, {"GWotW", AnswerWorldsOfTheWeek}, {"UWRs", AnswerRatingStatus}};
}  // namespace
