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
// What a new visit resets but a return must not: otherwise a lost connection would heal players and refill all boxes.
struct Condition {
    std::vector<std::int32_t> openedBoxes;
    std::optional<int> health;
};
void NoteCondition(Session& session) {
    if (!session.room->IsRun()) return;
    const PlayerData& player = session.account->record;
    Condition& condition = InRun<Condition>(session);
    condition.openedBoxes = player.giftBoxesAccessed;
    if (!session.isReady) return;
    condition.health = session.isBeaten ? std::nullopt : std::optional(std::max(1, player.health));
}
void RestoreHealth(Session& session) {
    const Condition* condition = session.room->IsRun() ? &InRun<Condition>(session) : nullptr;
    PlayerData& player = session.account->record;
    if (!condition || !condition->health || *condition->health >= player.health) return;
    player.HitPlayer(player.health - *condition->health, true, false);  // without health regeneration
    session.Send(Message("SHb")
                     .Add("U", player.playerId)
                     .Add(NetStrings::HealthBarValue, double(player.GetHealthFromZeroToOne())));
}
const Happenings ENTRY{.arrived = RestoreHealth, .left = NoteCondition};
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

void EnterRun(Session& session, Room& run) {
    session.Join(run);
    session.account->record.giftBoxesAccessed = InRun<Condition>(session).openedBoxes;
}
void LeadIntoRun(Session& session, Room& run, bool isReturn) {
    EnterRun(session, run);
    Message answer("TTjW");
    answer.Add(NetStrings::JoinResponse, WorldJoinResult::Ok).Add(NetStrings::WorldNameKey, run.world.worldName);
    session.Send(answer.AddIf(isReturn, "CwID", ""));  // the client hasn't asked for this
}

// ------------------------------------------------------------------------------------------------------ who comes back

namespace {
struct Absences {
    struct Player {
        double secondsLeft = 75;           // for all absences together
        std::function<void()> stayedAway;  // empty while the player is there
    };
    std::map<std::string, Player> players;

    bool IsAway(const std::string& playerId) const {
        const auto found = players.find(playerId);
        return found != players.end() && found->second.stayedAway;
    }
};

void TellLoss(Server& server, const std::string& playerId) {
    Notices::Tell(server, playerId, "4;RUN_INTERRUPTED;RUN_WAITS_SHORTLY");
}

void PassTime(Server& server, double seconds) {
    if (server.IsOnBreak()) return;  // nobody can come back
    for (Room& run : server.runs) {
        auto* absences = run.Find<Absences>();
        if (!absences) continue;
        for (auto& [id, player] : absences->players) {
            if (!player.stayedAway || (player.secondsLeft -= seconds) > 0) continue;
            std::exchange(player.stayedAway, nullptr)();
            TellLoss(server, id);
        }
    }
}
const ServerClock ENTRY{PassTime};

Room* RunThatWaitsFor(const Session& session) {
    const auto found = std::ranges::find_if(session.server.runs, [&](const Room& run) {
        const auto* absences = run.Find<Absences>();
        return absences && absences->IsAway(session.account->id);
    });
    return found == session.server.runs.end() ? nullptr : &*found;
}

// The connection broke as the player was entering: the client knows nothing of the run, and is back where they were.
void FetchFromWorld(Session& session) {
    if (session.isReady) ReturnToRun(session);
}
const SessionClock ENTRY{FetchFromWorld};
const Happenings ENTRY{.cameToMenu = ReturnToRun};
}  // namespace

bool WaitForReturn(const Session& session, std::function<void()> stayedAway) {
    if (session.server.IsEnding()) return true;
    if (!session.IsClosed()) return false;
    Absences::Player& player = session.room->Of<Absences>().players[session.account->id];
    player.secondsLeft -= session.SecondsSinceRequest();
    if (player.secondsLeft <= 0) return TellLoss(session.server, session.account->id), false;
    player.stayedAway = std::move(stayedAway);
    return true;
}

bool IsAwaitedInRun(const Session& session) { return RunThatWaitsFor(session); }

void ReturnToRun(Session& session) {
    Room* run = RunThatWaitsFor(session);
    if (!run || GameBanOf(session.server, session.account->id)) return;
    run->Of<Absences>().players[session.account->id].stayedAway = nullptr;
    LeadIntoRun(session, *run, true);
}

bool IsOver(const Room& run) {
    const auto* absences = run.Find<Absences>();
    return run.players.empty() && (!absences || std::ranges::none_of(absences->players, [](const auto& each) {
               return bool(each.second.stayedAway);
           }));
}
