#include "tests/server/Onlooker.h"

#include <gtest/gtest.h>

#include "localserver/Portrait.h"
#include "localserver/SessionClock.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/Changes.h"
#include "tests/server/Imagine.h"
#include "tests/server/Latecomers.h"
#include "tests/server/TestClient.h"
#include "tests/support/Describe.h"

namespace {
// How often each request was checked. Once is enough if it had an effect, as this takes long.
std::map<std::string, int> looks;
constexpr int enough = 2;
const char* const nothingHappened = "nothing happened";

void Enter(Session& session, Room& room) {
    session.Join(room);
    session.BeginToWatch();
    session.Enter();
}
Session& Send(const std::shared_ptr<Account>& account, Room& room, Server& server) {
    auto* session = new Session(server, -1, 0);  // freed when this process ends
    session->account = account;
    Enter(*session, room);
    return *session;
}
std::string Changes(const BSONObject& before, const Kept& now) {
    return WhatHasToBeTold(Difference(before, now.Written()));
}
BSONObject Written(const Kept& kept) { return kept.Written(); }

std::string WhatIsMissed(Session& session, const BSONObject& request) {
    Room& room = *session.room;
    Account& account = *session.account;
    const Session& onlooker = Send(std::make_shared<Account>("onlooker", std::nullopt), room, session.server);
    const std::string playerId = account.id;

    Latecomers latecomers(&session.server, playerId);
    room.isChanged = account.isChanged = false;
    std::size_t heard = NewsFor(onlooker).size();
    Answer(session, request);
    if (const std::string missed = latecomers.Missed(); !missed.empty()) return missed;
    if (session.room != &room || (!room.isChanged && !account.isChanged)) return nothingHappened;
    if (room.isChanged && NewsFor(onlooker).size() == heard) return "nobody else hears of what it changes";

    latecomers = Latecomers(&session.server, playerId);
    const BSONObject world = Written(room), record = Written(account);
    room.isChanged = account.isChanged = false;
    heard = NewsFor(onlooker).size();
    BrindleTime::SetTimeOffset(BrindleTime::Get().AddDays(30), 0, 0);
    session.DoDeeds(std::numeric_limits<double>::max());
    TestServer::Pass(room, 1);
    SessionClock::RunAll(session);
    if (const std::string missed = latecomers.Missed(); !missed.empty()) return "a month later " + missed;
    if (session.room != &room) return {};
    const std::string changes = Changes(world, room), own = Changes(record, account);
    if (!changes.empty() && NewsFor(onlooker).size() == heard) return "a month later nobody else hears of " + changes;
    const std::string unmarked = (room.isChanged ? "" : changes) + (account.isChanged ? "" : own);
    if (!unmarked.empty()) return "a month later there is no mark on " + unmarked;
    session.LeaveRoom();  // the world goes on without the player
    TestServer::Pass(room, 1);
    Enter(session, room);
    const Session& another = Send(session.account, room, session.server);
    session.position = another.position;
    session.animation = another.animation, session.direction = another.direction;
    const std::string kept = Difference(Portrait::Of(another), Portrait::Of(session));
    return kept.empty() ? "" : "who comes back isn't as new: " + kept;
}
}  // namespace

void Onlooker::Check(Server* server, const std::string& playerId, const BSONObject& request) {
    const std::string id = request["ID"].stringValue();
    Session* session = server && !playerId.empty() ? server->FindSession(playerId) : nullptr;
    if (!session || !session->isInside || IsUrgent(id) || id == "CharC") return;  // nobody can watch a player in a pod
    int& count = looks[id];
    if (count >= enough) return;
    const std::string missed = Imagine([&] { return WhatIsMissed(*session, request); });
    count += missed == nothingHappened ? 1 : enough;
    if (missed != nothingHappened) {
        EXPECT_EQ(missed, "") << "after " << Describe(request);
    }
}
