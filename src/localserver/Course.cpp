#include "localserver/Course.h"

#include "base/Numbers.h"
#include "localserver/Happenings.h"
#include "localserver/Options.h"
#include "localserver/Runs.h"
#include "localserver/Server.h"
#include "localserver/answers/DeathCounters.h"
#include "localserver/answers/Deeds.h"
#include "model/data/Prizes.h"
#include "model/transport/BrindleTime.h"
#include "model/world/Chase.h"
#include "model/world/SpecialWorldData.h"

using Record = WorldClientSpecialData;

namespace {
double secondsForFriends = 15;
constexpr double longestRun = 1800;  // seconds; a lone player needs long for a laboratory
double SecondsToGetReady() { return std::min(5.0, secondsForFriends); }

bool SetWait(const std::string& value) {
    const auto seconds = ParseFloat(value);
    if (seconds) secondsForFriends = std::max(0.0f, *seconds);
    return seconds.has_value();
}
const ServerOption wait{"wait SECONDS", "how long a run through a special world waits for friends (15)", SetWait};

void Greet(Session& session) {
    if (Course* course = session.room->Find<Course>()) course->Arrive(session);
}
void Leave(Session& session) {
    if (Course* course = session.room->Find<Course>()) course->Leave(session);
}
void Fall(Session& session) {
    Course* course = session.room->Find<Course>();
    if (!course) return;
    // Nobody can lose before the run starts, however often they fall.
    const bool counts = course->phase == Course::Phase::Running || HasLivesLeft(session);
    if (course->kind->fell && counts && course->IsOnTheWay(session)) course->kind->fell(*course, session);
    if (course->kind->livesOnce || !HasLivesLeft(session)) course->Lose(session);
}
const Happenings ENTRY{.arrived = Greet, .left = Leave, .fell = Fall};

void Run(Room& room, double seconds) {
    if (Course* course = room.Find<Course>()) course->Step(seconds);
}
const RoomClock ENTRY{Run};
}  // namespace

Room& Course::Find(Server& server, const CourseKind& kind, int variant) {
    const auto isOpen = [&](Room& room) {
        const Course* course = room.Find<Course>();
        // While nobody is in the room its clock doesn't tick, so `phase` may be out of date.
        const bool hasBegun = course && course->phaseEnd != DateTime() && BrindleTime::Get() >= course->phaseEnd;
        return course && course->variant == variant && course->phase == Phase::Waiting && !hasBegun &&
               room.players.size() < kind.mostPlayers;
    };
    if (Room* waiting = FindRun(server, kind.world, isOpen)) return *waiting;
    Room& room = MakeRun(server, kind.world, [&](World& world) { kind.build(world, variant); });
    Course& course = room.Of<Course>();
    course.kind = &kind;
    course.variant = variant;
    if (kind.opened) kind.opened(course);
    return room;
}
Course* Course::Of(const Session& player, const CourseKind& kind) {
    Course* course = player.room ? player.room->Find<Course>() : nullptr;
    return course && course->kind == &kind ? course : nullptr;
}

// --- What it tells

Message Course::News(std::int32_t event) const { return Message("SWD").Add("SWDt", kind->number).Add("SWDe", event); }
Message Course::News(std::int32_t event, const Session& player) const { return News(event, *player.account); }
Message Course::News(std::int32_t event, const Account& player) const { return News(event).Add("TID", player.id); }

Message Course::Timer(DateTime end) const {
    std::vector<std::int64_t> times{phase == Phase::Waiting ? Record::WaitsForPlayers : Record::GetsReady, end.ticks};
    if (phase != Phase::Waiting) std::ranges::copy(kind->pace, std::back_inserter(times));
    return kind->timer ? kind->timer(*this, times) : News(Record::CountsDown).Add(NetStrings::Timestamp, times);
}

void Course::SendStart(Session& player) {
    Runner& started = runners.at(player.account->id);
    const bool isBack = std::exchange(started.hasStarted, true);
    if (!isBack && kind->started) kind->started(player);
    if (kind->timer) return;  // its own message has announced the start
    std::vector<std::string> ids;
    for (const Session* each : room.players)  // clients have no names for players who left
        if (runners.contains(each->account->id)) ids.push_back(each->account->id);
    player.Send(News(Record::Started)
                    .Add(NetStrings::friendIDs, ids)
                    .Add(NetStrings::GemAmount, started.paid)
                    .AddIf(isBack, "Again", true));
}

void Course::Tell(const Account& player, BSONObject news) {
    room.SendToAll(news);
    Keep(player, &Runner::past, std::move(news));
}
void Course::TellOnly(Session& player, BSONObject news) {
    player.Send(news);
    Keep(*player.account, &Runner::ownPast, std::move(news));
}
void Course::Keep(const Account& player, std::vector<BSONObject> Runner::*past, BSONObject news) {
    const auto runner = runners.find(player.id);
    if (runner == runners.end()) return;
    news.Set("Again", true);
    (runner->second.*past).push_back(std::move(news));
}
void Course::SendPast(Session& player) const {
    for (const auto& [id, runner] : runners)
        for (const BSONObject& news : runner.past) player.Send(news);
    const Runner& own = runners.at(player.account->id);
    for (const BSONObject& news : own.ownPast) player.Send(news);
    // Clients that don't understand "Again" have added the repeated gifts and tokens to their inventory a second time.
    if (!own.past.empty() || !own.ownPast.empty()) player.SendInventory();
}

// --- Its phases

void Course::Arrive(Session& player) {
    const std::string& id = player.account->id;
    if (!runners.contains(id))
        if (const std::optional<int> paid = kind->pay(player, *this)) runners[id].paid = *paid;
    const std::vector<std::int32_t> figures = kind->figures(*this);
    const Message record =
        kind->record ? kind->record(figures) : News(Record::Installed).Add(NetStrings::WorldClientSpecialData, figures);
    player.Send(record);
    if (!runners.contains(id)) {
        player.isReady = false;  // may watch, but not take part
        return player.Send(News(Record::Lost, player));
    }
    if (phase == Phase::Waiting && phaseEnd == DateTime())
        phaseEnd = BrindleTime::Get() + TimeSpan::FromSeconds(kind->waits ? secondsForFriends : 0);
    if (phase != Phase::Running) return player.Send(Timer(phaseEnd));
    // The player was slow to load, or is back. The saw or fire passed the entrance long ago: for them it starts again.
    DateTime& chase = runners.at(id).chase;
    chase = kind->pace.empty() ? start : BrindleTime::Get() + TimeSpan::FromSeconds(SecondsToGetReady());
    player.Send(Timer(chase));
    SendStart(player);
    SendPast(player);
}

// Clients report by themselves when their player is caught: this keeps a modified one from gaining anything by not
// doing so. Only players whose client is heard from can be caught: others may be further ahead than it last reported.
bool Course::IsOvertaken(const Session& player, double seconds) {
    constexpr float margin = 3;  // tiles
    constexpr double patience = 3, longestStep = 0.25;
    if (kind->pace.empty()) return false;
    Runner& runner = runners.at(player.account->id);
    const Chase chase = Chase::Told(std::max(start, runner.chase), kind->pace);
    const float passed = float(kind->way.from) + chase.WayAt(BrindleTime::Get());
    const int place = kind->way.rises ? player.MapPoint().y : player.MapPoint().x;
    if (float(place) + margin > std::min(passed, float(kind->way.to)))
        runner.behind = 0;
    else if (player.IsHeard())
        runner.behind += std::min(seconds, longestStep);
    return runner.behind > patience;
}

void Course::Step(double seconds) {
    const DateTime now = BrindleTime::Get();
    if (phaseEnd == DateTime() || now < phaseEnd) return;
    if (phase == Phase::Waiting) {
        phase = Phase::GettingReady;
        phaseEnd = start = now + TimeSpan::FromSeconds(SecondsToGetReady());
        room.SendToAll(Timer(phaseEnd));
    } else if (phase == Phase::GettingReady) {
        phase = Phase::Running;
        if (kind->begin) kind->begin(*this);
        for (Session* player : OnTheWay()) SendStart(*player);
    } else {
        const bool isTimeUp = now > start + TimeSpan::FromSeconds(longestRun);
        for (Session* player : OnTheWay()) {
            if (!isTimeUp && !IsOvertaken(*player, seconds)) continue;
            if (kind->timeIsUp) kind->timeIsUp(*player);
            Lose(*player);
        }
    }
}

// --- Its players

bool Course::IsOnTheWay(const Session& player) const {
    const auto found = runners.find(player.account->id);
    return player.isReady && found != runners.end() && !found->second.hasEnded;
}
bool Course::MayOpenBoxes(const Session& player) const {
    const auto found = runners.find(player.account->id);
    return found != runners.end() && (!found->second.hasEnded || kind->hasTreasury) &&
           !(kind->owes && kind->owes(player));
}
bool Course::End(const Session& player) { return End(player.server, player.account->id); }
bool Course::End(Server& server, const std::string& playerId) {
    const auto found = runners.find(playerId);
    if (found == runners.end() || std::exchange(found->second.hasEnded, true)) return false;
    if (!kind->hasTreasury) EndRunOf(server, playerId);  // with a treasury, once the player has opened a box there
    return true;
}
void Course::Lose(Session& player) { Lose(player.server, {*player.account, player.MapPoint()}); }
void Course::Lose(Server& server, const Loser& loser) {
    if (phase != Phase::Running || !End(server, loser.account.id)) return;
    EndRunOf(server, loser.account.id);
    if (const auto news = kind->lost(*this, loser)) Tell(loser.account, *news);
}
void Course::Leave(Session& player) {
    const auto found = runners.find(player.account->id);
    if (found == runners.end() || (found->second.hasEnded && !kind->hasTreasury)) return;
    const auto lose = [this, &server = player.server, account = player.account, place = player.MapPoint()] {
        Lose(server, {*account, place});
        EndRunOf(server, account->id);  // even if it hasn't started
    };
    if (!WaitForReturn(player, lose)) lose();
}
std::vector<Session*> Course::OnTheWay() const {
    std::vector<Session*> all;
    for (Session* player : room.players)
        if (IsOnTheWay(*player)) all.push_back(player);
    return all;
}
std::int64_t Course::TicksSinceStart() const { return std::max<std::int64_t>(0, (BrindleTime::Get() - start).ticks); }
int Course::Reward(Session& player, int ofExit, int ofEnemies, Told told) {
    const PlayerData& record = player.account->record;
    const int experience = Prizes::WithClanBonus(record, ofExit) + Prizes::WithClanBonus(record, ofEnemies);
    End(player);
    GiveExperience(player, experience, told);
    CountDeed(player, {ExtraArgsType::ClearDungeon});
    return experience;
}
