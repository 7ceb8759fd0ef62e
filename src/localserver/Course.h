// The course of a run. Friends who take the same way within 15 s are in the same one; it counts down, begins, tells
// each player's end, and lasts half an hour at most. What is special about a kind stands beside it:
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

struct Loser {  // who may be away by now
    Account& account;
    Vector2i place;
};

inline constexpr int mostRunners = 10;  // every box has a gift for each

struct CourseKind {
    WorldType world;
    std::int32_t number;  // "SWDt"
    void (*build)(World& world, int variant);
    void (*opened)(Course& course) = nullptr;  // its enemies take their places
    std::vector<std::int32_t> (*figures)(const Course& course);
    bool waits = true;  // for friends
    // Takes the price, once, as the player arrives. Gems that were paid; nothing when he can't any more.
    std::optional<int> (*pay)(Session& session, const Course& course);
    bool (*owes)(const Session& session) = nullptr;  // he was asked for the price, and hasn't paid yet
    void (*begin)(Course& course) = nullptr;         // gates open
    void (*started)(Session& player) = nullptr;      // each of them
    std::optional<Message> (*lost)(const Course& course, const Loser& loser);  // the client may know by itself
    void (*fell)(Course& course, const Session& player) = nullptr;
    void (*timeIsUp)(Session& player) = nullptr;  // beside his loss
    bool livesOnce = true;                        // or as often as the world's death counter says
    bool hasTreasury = false;                     // behind the exit; else nobody has anything to do after the end
    std::vector<std::int64_t> pace{};             // of what comes after the players, told with the countdown
    struct Way {                                  // which it takes: columns, or rows where it rises
        int from = 0, to = 0;
        bool rises = false;
    } way{};
    std::size_t mostPlayers = mostRunners;
    // A world that tells its run in another way than by "SWD".
    Message (*record)(const std::vector<std::int32_t>& figures) = nullptr;
    Message (*timer)(const Course& course, const std::vector<std::int64_t>& times) = nullptr;
    Entered<CourseKind> entered{this};
};

class Course {
public:
    enum class Phase : std::uint8_t { Waiting, GettingReady, Running };

    explicit Course(Room& room) : room(room) {}
    // One that still waits for others, or a new one. Runs of another variant are apart: races for practice.
    static Room& Find(Server& server, const CourseKind& kind, int variant = 0);
    static Course* Of(const Session& player, const CourseKind& kind);  // where he is; null anywhere else

    Room& room;
    const CourseKind* kind = nullptr;
    int variant = 0;
    Phase phase = Phase::Waiting;
    DateTime start = DateTime::MaxValue();  // of the run itself, once it counts down

    Message News(std::int32_t event) const;                         // "SWD"; the events stand in SpecialWorldData.h
    Message News(std::int32_t event, const Session& player) const;  // about one
    Message News(std::int32_t event, const Account& player) const;
    bool IsOnTheWay(const Session& player) const;    // he may act, and his end isn't told yet
    bool MayOpenBoxes(const Session& player) const;  // he has paid, too
    // To all, what one of them has done. Who comes back later hears it again: his client has forgotten it.
    void Tell(const Account& player, BSONObject news);
    void TellOnly(Session& player, BSONObject news);  // the same, if it is nobody else's
    bool End(const Session& player);                  // false when it was told before
    void Lose(Session& player);                       // unless he has ended already
    std::int64_t TicksSinceStart() const;
    std::vector<Session*> OnTheWay() const;
    int HadPlayers() const { return int(runners.size()); }  // since the beginning
    // Ends it with the experience for the exit and for what fell on the way, more in a clan. How much that is.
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
        double behind = 0;                      // what comes after him, in seconds
        std::vector<BSONObject> past, ownPast;  // for all, and for him
    };
    void Keep(const Account& player, std::vector<BSONObject> Runner::*past, BSONObject news);
    std::map<std::string, Runner> runners;  // who has paid, by player id
    DateTime phaseEnd;
};
