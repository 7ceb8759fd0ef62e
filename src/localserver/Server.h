// A game server for one machine: it stands in for the real one, so that clients can be played and tested. One thread;
// what waits for others is kept per session. Answers to requests stand beside their features (RequestTable.h).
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
        double delay = 0;  // seconds that a packet and its reply are on their way together, as over a slow network
        Beginning newcomers;
        // Players by their names, or by their numbers in the order in which they first came; "*" for everybody.
        std::set<std::string> admins, moderators;
        std::string region = "FI-18";  // where all clients are, for whoever looks that up
        double auctionSeconds = 0;     // how long a sale runs, instead of what its owner says
        bool allowsJumps = false;      // players may be anywhere at once, as the steps of play scripts put them
        double patienceWithDisk = 5;   // seconds of refused saves until everybody is sent away
    };
    explicit Server(const Options& options);  // throws std::runtime_error when it cannot listen
    ~Server();
    Server(const Server&) = delete;

    int Port() const { return port; }
    const Beginning& Newcomers() const { return options.newcomers; }
    // Serves what has come and what is due, waiting at most so long for something to do.
    void Step(int waitInMilliseconds);
    bool Save();  // every change since the last time; false when the disk refuses
    bool End();   // everybody leaves; whether all is saved
    // Hears, in the loop, whether all that was changed until now is saved. Nobody waits for the disk meanwhile.
    void WhenSaved(std::function<void(bool isSaved)> then);

    // --- For the answers ---
    SlowWork slowWork;                                   // what must not hold up the loop
    std::list<Room> runs;                                // Runs.h makes them
    Room* FindRoom(const std::string& worldName) const;  // null when nobody has been there yet
    Room& OpenRoom(const std::string& worldName, BasicWorldBiome biome);
    std::unique_ptr<Room> ReadRoom(const std::string& worldName) const;  // as it was saved, to look at
    bool IsWorldKnown(const std::string& worldName) const;
    std::vector<std::string> KnownWorlds() const;  // looks through all files, which no request may
    std::vector<std::string> WorldsWithPlayers() const;
    // What a feature keeps beside players and worlds: Document("clans", id). Empty at first.
    KeptDocument& Document(const std::string& kind, const std::string& id);
    // The same for who only wants to read it, and may ask for anything: null when there is none.
    const KeptDocument* FindDocument(const std::string& kind, const std::string& id);
    std::shared_ptr<Account> OpenAccount(const std::string& identity);
    // Who knows a player's id must not know the identity that logs in with it.
    static std::string PlayerIdOf(const std::string& identity);
    std::shared_ptr<Account> FindAccount(const std::string& playerId);  // also who is away; null for an unknown id
    // The same for lists of many, which one damaged record doesn't close: null for it, too.
    std::shared_ptr<Account> FindReadableAccount(const std::string& playerId);
    void SendToAll(const BSONObject& message, const Session* except = nullptr) const;  // in whatever world they are
    Session* FindSession(const std::string& playerId) const;                           // null for who isn't playing
    bool IsPlayingElsewhere(const Account& account, const Session& newest) const;
    void CloseOthersOf(const Account& account, const Session& newest);  // a player is in one place
    // Nobody builds for nothing: while the disk refuses what players do, there are none.
    bool IsOnBreak() const { return isOnBreak; }
    bool IsEnding() const { return isEnding; }  // who leaves now hasn't wanted to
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
    std::set<std::string> LookUp(const std::set<std::string>& staff);
    AdminStatus RankOf(const Account& account) const;

    const Options options;
    Store store;
    int listener = -1, port = 0;
    std::vector<int> arrivals;  // connections that have said nothing yet
    WebServer web{*this};
    std::vector<std::unique_ptr<Session>> sessions;
    std::map<std::string, std::unique_ptr<Room>> rooms;                                      // by world name
    std::map<std::string, std::shared_ptr<Account>> accounts;                                // by player id
    int players = 0;                                                                         // that ever came
    std::map<std::pair<std::string, std::string>, std::unique_ptr<KeptDocument>> documents;  // by kind and id
    std::set<std::string> admins, moderators;  // ids and numbers: whoever takes a name later has no rights by it
    double lastSave = 0, lastGoodSave = 0, lastClocks = 0;
    bool isOnBreak = false, isSaving = false, isEnding = false;
    std::vector<std::function<void(bool)>> waitForSave;
    SlowWork disk;
    double lastRound = 0;
};
