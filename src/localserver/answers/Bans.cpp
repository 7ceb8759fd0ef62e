// What owners and staff do with others in their world: send them away, for good, or call them.
#include "localserver/answers/Bans.h"

#include <algorithm>

#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "model/items/Locks.h"
#include "model/player/PowersOver.h"
#include "model/requests/Message.h"
#include "model/transport/SessionState.h"
#include "model/world/PositionConversions.h"

namespace {
constexpr const char* banned = "players";
std::vector<std::string> BannedFrom(const KeptDocument& bans) {
    const BSONValue* ids = bans.content.Find(banned);
    return ids ? ids->stringListValue() : std::vector<std::string>();
}

// The player whom the request names, if they are in the same world.
Session* OtherIn(const Session& session, const BSONObject& request) {
    Session* other = session.server.FindSession(request["U"].stringValue());
    return session.isInside && other && other != &session && other->room == session.room ? other : nullptr;
}
PowersOver PowersOf(const Session& session, const Session& other) {
    const World& world = session.room->world;
    return {session.account->record, &other.account->record, world.lockWorldDataHelper.get(), world.clanID};
}

template <bool forGood>
void AnswerRemoval(Session& session, const BSONObject& request) {
    Session* other = OtherIn(session, request);
    if (!other || !PowersOf(session, *other).canRemove) return;
    if (forGood) {
        KeptDocument& bans = session.server.Document("bans", session.room->world.worldName);
        std::vector<std::string> ids = BannedFrom(bans);
        ids.push_back(other->account->record.playerId);
        bans.content.Set(banned, ids);
        bans.isChanged = true;
    }
    Message news("KPl");
    news.Add("BPl", forGood ? 1 : 0);
    if (forGood) news.Add(NetStrings::BanState, std::string("World"));
    other->LeaveRoom(forGood ? Session::Banned : Session::SentAway);
    other->Send(news.Document());
}

void AnswerSummons(Session& session, const BSONObject& request) {
    Session* other = OtherIn(session, request);
    if (!other || !PowersOf(session, *other).canSummon) return;
    const Vector2i p = session.MapPoint();
    other->Send(Message("WP").Add("U", session.account->record.playerId).Add("PX", p.x).Add("PY", p.y).Document());
    const Vector2 feet{tileSize * float(p.x), tileSize * (float(p.y) - 0.5f)};
    session.room->SendToAll(Message("DoPSE")
                                .Add("U", other->account->record.playerId)
                                .Add("PX", double(feet.x))
                                .Add("PY", double(feet.y))
                                .Document(),
                            other);
}

const RequestTable ENTRY{{"KPl", AnswerRemoval<false>}, {"BPl", AnswerRemoval<true>}, {"WP", AnswerSummons}};
}  // namespace

bool IsBanned(Server& server, const std::string& playerId, const std::string& world) {
    const std::vector<std::string> ids = BannedFrom(server.Document("bans", world));
    return std::ranges::find(ids, playerId) != ids.end();
}

// Without an end: nobody said when.
BSONObject RefusalOfBanned() {
    return Message("TTjW")
        .Add(NetStrings::JoinResponse, WorldJoinResult::UserIsBanned)
        .Add("BPl", 1)
        .Add(NetStrings::BanState, std::string("World"))
        .Add(NetStrings::Timestamp, std::int64_t(0))
        .Document();
}
