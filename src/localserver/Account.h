// A player's account, as the server keeps it.
#pragma once
#include "localserver/Limits.h"
#include "localserver/Pace.h"
#include "localserver/Store.h"
#include "model/player/PlayerData.h"

// What newcomers begin with.
struct Beginning {
    int level = 1, byteCoins = 25;
    std::optional<int> gems;  // by default it depends on tutorialState
    bool hasOffers = true;    // bundles are cheap for a while, and the first lock comes with a kit
    bool isNamed = false;     // as if they had already chosen a name and an address: the game doesn't ask for them
    // Until it is completed they learn to play first, and get their gifts afterwards.
    TutorialState tutorialState = TutorialState::TutorialCompleted;
    int clanXP = 0;  // of clans that they found
};

class Account : public Kept {
public:
    static constexpr const char* kind = "players";

    std::string name;
    PlayerData record;
    std::vector<std::string> recentWorlds;  // most recent first
    DateTime lastDay;                       // when the player was last here; the record counts that day's races
    int number = 0;                         // 1 for the first player ever; 0 for accounts made before they were counted
    DateTime made;                          // the first login; record.accountAge of older accounts is 30 days earlier
    std::vector<std::string> boughtToday;   // the store's products
    bool getsHints = false;                 // for players who began with the lessons
    int lessonsHelp = 0;                    // how many times a restarted lesson has handed out its items again
    Pace requests{.seconds = 1 / Limits::requestsASecond, .longestDelay = Limits::longestDelayOfRequests};
    Pace gestures{.seconds = 1 / Limits::gesturesASecond, .longestDelay = Limits::longestDelayOfRequests};
    Pace lines{.seconds = 1, .longestDelay = 20};   // of chat
    Pace wishes{.seconds = 1, .longestDelay = 10};  // to trade or play; even players who muted this one must answer

    // The id is public; the identity that opens the account is not.
    Account(const std::string& playerId, const std::optional<ByteArray>& document);
    void BeginNewPlayer(const Beginning& beginning, int playersBefore);
    void GiveGifts();
    // Makes items usable again that older versions saved without their record, or under an item type that the block
    // table no longer gives them.
    void HoldAsToday();
    void LookAtTheDate();  // resets what is counted per day: races, votes, purchases

    void Add(InventoryKey key, int amount, InventoryRecord record = nullptr);
    void Remove(InventoryKey key, int amount = 1);  // also takes off what is used up
    int Take(const CollectableData& found);         // as many as there is room for; returns how many
    int TakeHome(const CollectableData& prize);     // even without a free slot: nobody can return to the end of a run
    bool Wear(BlockType type);                      // false when the player doesn't hold it, or it can't be worn
    void TakeOff(BlockType type);
    bool Call(BlockType familiar);  // makes it follow the player; false if they don't have it. None dismisses it
    void NoteVisit(const std::string& worldName);

private:
    BSONObject Written() const override;
};
