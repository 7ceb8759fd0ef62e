// A player as the server knows one.
#pragma once
#include "localserver/Limits.h"
#include "localserver/Pace.h"
#include "localserver/Store.h"
#include "model/player/PlayerData.h"

// What newcomers begin with.
struct Beginning {
    int level = 1, byteCoins = 25;
    std::optional<int> gems;  // else as many as fit how much they know
    bool hasOffers = true;    // bundles are cheap for a while, and the first lock brings a kit
    bool isNamed = false;     // as if they had chosen a name and an address: nobody asks for them
    // Before its end they learn to play, and get their gifts later.
    TutorialState tutorialState = TutorialState::TutorialCompleted;
    int clanXP = 0;  // of the clans that they found
};

class Account : public Kept {
public:
    static constexpr const char* kind = "players";

    std::string name;
    PlayerData record;
    std::vector<std::string> recentWorlds;  // the last one first
    DateTime lastDay;                       // on which the player was here; the record counts its races
    int number = 0;                         // 1 is the first who ever came; 0 of those who came before we counted
    DateTime made;                          // the first login; the record's age is that of a well-known player
    std::vector<std::string> boughtToday;   // the store's products
    bool getsHints = false;                 // at what is new to the player; who was here before them knows the game
    int lessonsHelp = 0;                    // how often a lesson that began anew has given its things again
    Pace requests{.seconds = 1 / Limits::requestsASecond, .longestDelay = Limits::longestDelayOfRequests};
    Pace gestures{.seconds = 1 / Limits::gesturesASecond, .longestDelay = Limits::longestDelayOfRequests};
    Pace lines{.seconds = 1, .longestDelay = 20};   // that he says
    Pace wishes{.seconds = 1, .longestDelay = 10};  // to trade or to play: each costs who has muted him an answer

    // The id is public; the identity that opens the account is not.
    Account(const std::string& playerId, const std::optional<ByteArray>& document);
    void BeginNewPlayer(const Beginning& beginning, int playersBefore);
    void GiveGifts();
    // As the blocks' table says now: what was saved, or lay in a chest, as it once was held is of no use to anybody.
    void HoldAsToday();
    void LookAtTheDate();  // a new day has races, votes and purchases of its own

    void Add(InventoryKey key, int amount, InventoryRecord record = nullptr);
    void Remove(InventoryKey key, int amount = 1);  // what is gone can't be worn either
    int Take(const CollectableData& found);         // how many of them there is room for
    int TakeHome(const CollectableData& prize);     // also into a full bag: nobody comes back to the end of a run
    bool Wear(BlockType type);                      // false when the player doesn't hold it, or it can't be worn
    void TakeOff(BlockType type);
    bool Call(BlockType familiar);  // it follows from now on; false when the player has no such one. None sends it away
    void NoteVisit(const std::string& worldName);

private:
    BSONObject Written() const override;
};
