#include "localserver/Runs.h"

#include "localserver/Gains.h"
#include "localserver/Happenings.h"
#include "localserver/Server.h"
#include "localserver/ServerClock.h"
#include "localserver/SessionClock.h"
#include "localserver/answers/Bans.h"
#include "localserver/answers/Notices.h"
#include "model/requests/Message.h"
#include "model/transport/SessionState.h"

const RunKind* RunKind::Of(WorldType type) {
    const auto& all = Entered<RunKind>::All();
    const auto found = std::ranges::find(all, type, &RunKind::type);
    return found == all.end() ? nullptr : *found;
}

Room& MakeRun(Server& server, WorldType type, const std::function<void(World&)>& build) {
    Room& run = server.runs.emplace_back(type);
    build(run.world);
    return run;
}

Room* FindRun(Server& server, WorldType type, const std::function<bool(Room&)>& isOpen) {
    const auto found =
        std::ranges::find_if(server.runs, [&](Room& run) { return run.world.worldType == type && isOpen(run); });
    return found == server.runs.end() ? nullptr : &*found;
}

namespace {
struct OpenedBoxes {  // a gift of each, however often the player comes
    std::vector<std::int32_t> ids;
};
void NoteBoxes(Session& session) {
    if (session.room->IsRun()) InRun<OpenedBoxes>(session).ids = session.account->record.giftBoxesAccessed;
}
const Happenings ENTRY{.left = NoteBoxes};
}  // namespace

bool PayForRun(Session& session, BlockType type, int amount) {
    if (!UseUp(session, type, amount)) return false;
    KeepPrice(session, {.item = InventoryKey(type), .amount = amount});
    return true;
}
void KeepPrice(const Session& session, const Deposit& price) {
    Deposits::Keep(session.server, session.account->id, Deposits::forRun, price);
}
void EndRunOf(Server& server, const std::string& playerId) { Deposits::Settle(server, playerId, Deposits::forRun); }

void EnterRun(Session& session, Room& run, bool isReturn) {
    session.Join(run);
    session.account->record.giftBoxesAccessed = InRun<OpenedBoxes>(session).ids;
    Message answer("TTjW");
    answer.Add(NetStrings::JoinResponse, WorldJoinResult::Ok).Add(NetStrings::WorldNameKey, run.world.worldName);
    session.Send(answer.AddIf(isReturn, "CwID", ""));  // which the client hasn't asked for
}

// ------------------------------------------------------------------------------------------------------ who comes back

namespace {
constexpr double longestAbsence = 75;  // seconds

struct Absent {
    struct Player {
        double secondsLeft;
        std::function<void()> stayedAway;
    };
    std::map<std::string, Player> players;
    std::set<std::string> before;  // who has been away, and may not be a second time
};

void TellLoss(Server& server, const std::string& playerId) {
    Notices::Tell(server, playerId, "4;RUN_INTERRUPTED;RUN_WAITS_ONCE");
}

void PassTime(Server& server, double seconds) {
    if (server.IsOnBreak()) return;  // nobody can come back
    for (Room& run : server.runs) {
        auto* absent = run.Find<Absent>();
        if (!absent) continue;
        std::vector<std::string> late;
        for (auto& [id, player] : absent->players)
            if ((player.secondsLeft -= seconds) <= 0) late.push_back(id);
        for (const std::string& id : late) {
            absent->players.extract(id).mapped().stayedAway();
            TellLoss(server, id);
        }
    }
}
const ServerClock ENTRY{PassTime};

Room* RunThatWaitsFor(const Session& session) {
    const auto found = std::ranges::find_if(session.server.runs, [&](const Room& run) {
        const auto* absent = run.Find<Absent>();
        return absent && absent->players.contains(session.account->id);
    });
    return found == session.server.runs.end() ? nullptr : &*found;
}

// His key still turned in the lock: the client knows nothing of the run, and has gone back to where the entrance is.
void FetchFromWorld(Session& session) {
    if (session.isReady) ReturnToRun(session);
}
const SessionClock ENTRY{FetchFromWorld};
const Happenings ENTRY{.cameToMenu = ReturnToRun};
}  // namespace

bool WaitForReturn(const Session& session, std::function<void()> stayedAway) {
    auto& absent = session.room->Of<Absent>();
    if (session.server.IsEnding()) return true;
    if (!session.IsClosed()) return false;
    if (!absent.before.insert(session.account->id).second) return TellLoss(session.server, session.account->id), false;
    absent.players[session.account->id] = {longestAbsence - session.SecondsSinceRequest(), std::move(stayedAway)};
    return true;
}

bool IsAwaitedInRun(const Session& session) { return RunThatWaitsFor(session); }

void ReturnToRun(Session& session) {
    Room* run = RunThatWaitsFor(session);
    if (!run || GameBanOf(session.server, session.account->id)) return;
    run->Of<Absent>().players.erase(session.account->id);
    EnterRun(session, *run, true);
}

bool IsOver(const Room& run) {
    const auto* absent = run.Find<Absent>();
    return run.players.empty() && (!absent || absent->players.empty());
}
