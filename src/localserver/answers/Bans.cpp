// What owners and staff can do with others in a world: kick, ban or summon them.
#include "localserver/answers/Bans.h"

#include "localserver/Happenings.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Ways.h"
#include "model/player/PowersOver.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"
#include "model/world/PositionConversions.h"

namespace {
constexpr double daysOfWorldBan = 1;  // nobody can lift it earlier

// When each player's ban from a world ends, by their ids.
KeptDocument& BansOf(Server& server, const std::string& world) { return server.Document("bans", world); }

Vector2 FeetAt(Vector2i p) { return {tileSize * float(p.x), tileSize * (float(p.y) - 0.5f)}; }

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
    if (!other) return;
    if (!PowersOf(session, *other).canRemove) {  // disguised staff look like visitors to their colleagues
        if (session.account->record.IsStaff()) session.Send(Message("TryingToMessWithAnAdmin"));
        return;
    }
    const bool isHeldOff = session.account->record.IsStaff() || !other->account->record.IsStaff();
    if (forGood && isHeldOff) {  // disguised staff may come back
        KeptDocument& bans = BansOf(session.server, session.room->world.worldName);
        bans.content.Set(other->account->id, BrindleTime::Get().AddDays(daysOfWorldBan).ticks);
        bans.isChanged = true;
    }
    Message news("KPl");
    news.Add("BPl", forGood ? 1 : 0).Add(NetStrings::WorldNameKey, session.room->world.worldName);
    if (forGood) news.Add(NetStrings::BanState, std::string("World"));
    other->LeaveRoom(forGood ? DepartureNews::Banned : DepartureNews::SentAway);
    other->Send(news);
}

void AnswerSummons(Session& session, const BSONObject& request) {
    Session* other = OtherIn(session, request);
    if (!other || !PowersOf(session, *other).canSummon) return;
    const PlayerData& record = other->account->record;
    if (record.IsStaff() && !record.adminWantsToBeSummoned) return;
    const Vector2i p = session.MapPoint();
    const Vector2 feet = FeetAt(p);
    if (!record.IsAdminOnGhostMode())
        session.room->SendToAll(
            Message("DoPSE").Add("U", record.playerId).Add("PX", double(feet.x)).Add("PY", double(feet.y)), other);
    Warp(*other, p, session.account->id);
}

const RequestTable ENTRY{{"KPl", AnswerRemoval<false>}, {"BPl", AnswerRemoval<true>}, {"WP", AnswerSummons}};
}  // namespace

// The new position counts at once: a player who stands still doesn't send it, and would seem too far from everything.
void Warp(Session& session, Vector2i p, const std::string& calledBy) {
    Ways::Expect(session, p);
    Happenings::Tell(&Happenings::leapt, session, session.MapPoint(), p);
    session.position = FeetAt(p);
    session.positionTime = MonotonicSeconds();
    session.Send(Message("WP").Add("U", calledBy).Add("PX", p.x).Add("PY", p.y));
}

std::optional<DateTime> EndOfBan(Server& server, const std::string& playerId, const std::string& world) {
    const KeptDocument* bans = server.FindDocument("bans", world);
    const BSONValue* ticks = bans ? bans->content.Find(playerId) : nullptr;
    if (!ticks || ticks->int64Value() <= BrindleTime::Get().ticks) return {};
    return DateTime::FromTicks(ticks->int64Value());
}

BSONObject RefusalOfBanned(DateTime end) {
    return Message("TTjW")
        .Add(NetStrings::JoinResponse, WorldJoinResult::UserIsBanned)
        .Add("BPl", 1)
        .Add(NetStrings::BanState, std::string("World"))
        .Add(NetStrings::Timestamp, end.ticks);
}
