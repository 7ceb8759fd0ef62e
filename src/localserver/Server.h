// A game server for one machine, on which clients can be played and tested. It runs on one thread; messages to a client
// wait in its session. Each feature answers its own requests (RequestTable.h).
#pragma once
#include <filesystem>
#include <list>
#include <map>
#include <memory>
#include <set>
#include <span>
#include <vector>

#include "localserver/Room.h"
#include "localserver/Session.h"
#include "localserver/SlowWork.h"
#include "localserver/WebServer.h"

struct pollfd;

class Server : public Belongings<Server> {
public:
    struct Options {
        std::filesystem::path folder = "server";  // of worlds and players
        std::string address = "127.0.0.1";
        int port = 10001;  // 0 for any that is free
        double delay = 0;  // seconds that are added to each round trip, to imitate a slow network
        Beginning newcomers;
        // Names of players, or their numbers in the order of their first login; "*" for everybody.
        std::set<std::string> admins, moderators;
        std::string region = "FI-18";  // where look-ups say that all clients are
        double auctionSeconds = 0;     // if above 0, how long every sale runs, whatever its owner chose
        bool allowsJumps = false;      // accepts any change of position, as play scripts need
        double patienceWithDisk = 5;   // seconds of failed saves before everybody is sent away
    };
    explicit Server(const Options& options);  // throws std::runtime_error when it cannot listen
    ~Server();
    Server(const Server&) = delete;

    int Port() const { return port; }
    const Beginning& Newcomers() const { return options.newcomers; }
    // Handles what has arrived and what is due, waiting at most that long for something to do.
    void Step(int waitInMilliseconds);
    bool Save();  // every change since the last time; false when the disk refuses
    bool End();   // disconnects everybody; true if everything is saved
    // Calls `then` from the loop, once all changes made until now are saved, or couldn't be. Doesn't block.
    void WhenSaved(std::function<void(bool isSaved)> then);

    // --- For the answers ---
    SlowWork slowWork;                                   // what must not hold up the loop
    std::list<Room> runs;                                // Runs.h makes them
    Room* FindRoom(const std::string& worldName) const;  // null if it isn't in memory
    Room& OpenRoom(const std::string& worldName, BasicWorldBiome biome);
    std::unique_ptr<Room> ReadRoom(const std::string& worldName) const;  // a copy of the saved one, to look at
    bool IsWorldKnown(const std::string& worldName) const;
    std::vector<std::string> KnownWorlds() const;  // reads whole folders: too slow for requests
    std::vector<std::string> WorldsWithPlayers() const;
    // What features save besides players and worlds: Document("clans", id). Empty at first.
    KeptDocument& Document(const std::string& kind, const std::string& id);
    // The same for reading only, with ids that clients may have made up: null if there is none.
    const KeptDocument* FindDocument(const std::string& kind, const std::string& id);
    std::shared_ptr<Account> OpenAccount(const std::string& identity);
    // A hash, so that a player's id doesn't reveal the identity that logs in with it.
    static std::string PlayerIdOf(const std::string& identity);
    std::shared_ptr<Account> FindAccount(const std::string& playerId);  // even if offline; null for an unknown id
    // The same for lists of many players, which one damaged record must not break: null for that, too.
    std::shared_ptr<Account> FindReadableAccount(const std::string& playerId);
    void SendToAll(const BSONObject& message, const Session* except = nullptr) const;  // in whatever world they are
    Session* FindSession(const std::string& playerId) const;                           // null if the player is offline
    bool IsPlayingElsewhere(const Account& account, const Session& newest) const;
    void CloseOthersOf(const Account& account, const Session& newest);  // a player can only be in one place
    // While the disk refuses to save, nobody may play: their work would be lost.
    bool IsOnBreak() const { return isOnBreak; }
    bool IsEnding() const { return isEnding; }  // players who leave now didn't choose to
    const std::string& Region() const { return options.region; }
    std::string WebAddress() const { return "http://" + options.address + ":" + std::to_string(port); }
    const std::filesystem::path& Folder() const { return options.folder; }
    double AuctionSeconds() const { return options.auctionSeconds; }
    bool AllowsJumps() const { return options.allowsJumps; }

private:
    double ShortestRound() const;                  // seconds
    std::vector<pollfd> WaitForNews(double most);  // of the listener, of each session, and of the others
    void ListenToAll(std::span<const pollfd> news);
    void RunClocks();
    void ReplyToAll(double dueWithin);
    void Accept();
    bool HasPlaceForOneMore();
    void SortArrivals();
    std::vector<Kept*> AllKept() const;
    void SaveWhenDue();
    void ForgetIdle();
    void NoteSave(bool isDone);
    void BeginBreak();
    std::set<std::string> LookUp(const std::set<std::string>& staff, const char* rank);
    AdminStatus RankOf(const Account& account) const;

    const Options options;
    Store store;
    int listener = -1, port = 0;
    std::vector<int> arrivals;  // connections that have said nothing yet
    WebServer web{*this};
    std::vector<std::unique_ptr<Session>> sessions;
    std::map<std::string, std::unique_ptr<Room>> rooms;                                      // by world name
    std::map<std::string, std::shared_ptr<Account>> accounts;                                // by player id
    int players = 0;                                                                         // total number ever
    std::map<std::pair<std::string, std::string>, std::unique_ptr<KeptDocument>> documents;  // by kind and id
    std::set<std::string> admins, moderators;  // ids and numbers: taking over a name later gives no rights
    double lastSave = 0, lastGoodSave = 0, lastClocks = 0;
    bool isOnBreak = false, isSaving = false, isEnding = false;
    std::vector<std::function<void(bool)>> waitForSave;
    SlowWork disk;
    double lastRound = 0;
};
