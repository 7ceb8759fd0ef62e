// One run through a special world. Friends who enter within 15 s of each other share it. It counts down, starts, tells
// everyone who finishes or loses, and lasts half an hour at most. Each kind of run describes what is special about it:
//     const CourseKind races{.world = WorldType::JetRace, .number = Run::number, .build = Build, .pay = Pay};
//     Room* FindRace(Session& session, const WorldItem&) { return &Course::Find(session.server, races); }
//     const RunKind ENTRY{WorldType::JetRace, FindRace};
#pragma once
#include <optional>

#include "base/Time.h"
#include "localserver/Gains.h"
#include "localserver/Room.h"
#include "model/requests/Message.h"

class Account;
class Course;
class Server;

struct Loser {  // who may have disconnected by now
    Account& account;
    Vector2i place;
};

inline constexpr int mostRunners = 10;  // each gift box holds enough for all of them

struct CourseKind {
    WorldType world;
    std::int32_t number;  // "SWDt"
    void (*build)(World& world, int variant);
    void (*opened)(Course& course) = nullptr;  // e.g. places its enemies
    std::vector<std::int32_t> (*figures)(const Course& course);
    bool waits = true;  // for friends
    // Charges the price when the player first arrives. Returns the gems paid, or nothing if they can no longer pay.
    std::optional<int> (*pay)(Session& session, const Course& course);
    bool (*owes)(const Session& session) = nullptr;  // was asked for the price, and hasn't paid yet
    void (*begin)(Course& course) = nullptr;         // e.g. opens gates
    void (*started)(Session& player) = nullptr;      // called for each player
    std::optional<Message> (*lost)(const Course& course, const Loser& loser);  // unless the client finds out itself
    void (*fell)(Course& course, const Session& player) = nullptr;
    void (*timeIsUp)(Session& player) = nullptr;  // called before the player loses
    bool livesOnce = true;                        // otherwise the world's death counter sets the number of lives
    bool hasTreasury = false;                     // behind the exit, where players can still open boxes after finishing
    std::vector<std::int64_t> pace{};             // of what chases the players; sent with the countdown
    struct Way {                                  // the stretch it covers: columns, or rows if it rises
        int from = 0, to = 0;
        bool rises = false;
    } way{};
    std::size_t mostPlayers = mostRunners;
    // For worlds that don't report their run by "SWD".
    Message (*record)(const std::vector<std::int32_t>& figures) = nullptr;
    Message (*timer)(const Course& course, const std::vector<std::int64_t>& times) = nullptr;
    Entered<CourseKind> entered{this};
};

class Course {
public:
    enum class Phase : std::uint8_t { Waiting, GettingReady, Running };

    explicit Course(Room& room) : room(room) {}
    // A run that is still waiting for players, or a new one. Variants, such as practice races, are kept apart.
    static Room& Find(Server& server, const CourseKind& kind, int variant = 0);
    static Course* Of(const Session& player, const CourseKind& kind);  // the player's run; null if not of that kind

    Room& room;
    const CourseKind* kind = nullptr;
    int variant = 0;
    Phase phase = Phase::Waiting;
    DateTime start = DateTime::MaxValue();  // of the run itself, once it counts down

    Message News(std::int32_t event) const;                         // "SWD"; SpecialWorldData.h lists the events
    Message News(std::int32_t event, const Session& player) const;  // about one player
    Message News(std::int32_t event, const Account& player) const;
    bool IsOnTheWay(const Session& player) const;    // may act, and has neither finished nor lost yet
    bool MayOpenBoxes(const Session& player) const;  // and has paid
    // Tells everyone what one player has done. After a reconnection it is repeated, as the client has forgotten it.
    void Tell(const Account& player, BSONObject news);
    void TellOnly(Session& player, BSONObject news);  // the same for news that concerns only that player
    bool End(const Session& player);                  // false if the player's run had already ended
    void Lose(Session& player);                       // unless the player's run has already ended
    std::int64_t TicksSinceStart() const;
    std::vector<Session*> OnTheWay() const;
    int HadPlayers() const { return int(runners.size()); }  // including those who have left
    // Ends the player's run with experience for the exit and for killed enemies, plus the clan bonus. Returns the sum.
    int Reward(Session& player, int ofExit, int ofEnemies = 0, Told told = Told::ByAnswer);

    void Arrive(Session& player);
    void Leave(Session& player);
    void Step(double seconds);

private:
    Message Timer(DateTime end) const;
    void SendStart(Session& player);
    void SendPast(Session& player) const;
    bool End(Server& server, const std::string& playerId);
    bool IsOvertaken(const Session& player, double seconds);
    void Lose(Server& server, const Loser& loser);

    struct Runner {
        int paid = 0;
        bool hasStarted = false, hasEnded = false;
        DateTime chase{};                       // when it began, if later than for the others
        double behind = 0;                      // seconds since it overtook the player
        std::vector<BSONObject> past, ownPast;  // told to all, and only to this player
    };
    void Keep(const Account& player, std::vector<BSONObject> Runner::*past, BSONObject news);
    std::map<std::string, Runner> runners;  // everyone who has paid, by player id
    DateTime phaseEnd;
};
