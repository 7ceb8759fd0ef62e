// Quests that come again: a player's daily ones, the personal ones of clan members, and those of the tutorial. The
// tables' quests are patterns, in the order that the server counts them by; players get copies.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/Ref.h"
#include "model/player/InventoryKey.h"

class BSONFields;
class BSONObject;
class PlayerData;
enum class ClanFaction : std::int32_t;
enum class PickUpResult : std::uint8_t;
enum class WorldRandomEventType : std::int32_t;

// clang-format off
// What a step counts. The server does the counting.
enum class ExtraArgsType : std::int32_t {
    NONE, Plant, CrossBreed, Break, Trade, Place, Harvest, Buy, Add_Friend, Remove_Friend, ChatWorld, ChatPrivate,
    ChatGlobal, FreeGems, Daily_Quest, Collect, Rate, CollectXP, BreakComplexity, Die, ChangeMusic, BattleKill,
    AIEnemyKill, Explore, BreakOthers, CollectBC, VAEBuy, VAESell, VAEBuySpecific, VAESellSpecific, Speedrun, Recycle,
    LevelUp, FishCatchSpecies, FishCatchSize, WellWin, WinSpecialEvent, Donate, BattleKillFaction, HitEventItem,
    VAEFulfillOrder, ClearDungeon, CraftPotion, JoinJetRace, FinishJetRace, WinJetRace, BuyAnyCardPack, PlayAnyCardGame
};
// What is asked for, or given.
enum class PrizeType : std::int32_t {
    NONE, World_Block, InventoryItem, ItemPack, VIP, GEM, XP, ShopItem, AIEnemy, REDIDORE, ItemCategory,
    FishSpeciesOrSize
};
enum class DailyQuestKind : std::int32_t { Tracking, WorldTracking, InventorySize };
// clang-format on

// What a player has just done, for those who count: quests and achievements.
struct QuestDeed {
    ExtraArgsType kind{};
    int amount = 1;
    InventoryKey item = {};  // that it was done to
    std::string name = {};   // of an enemy, a world, an event, a kind or size of fish
};

struct QuestPrize {
    PrizeType kind = PrizeType::NONE;
    int amount = 0;
    InventoryKey item;
    std::string pack;
};

struct DailyQuestStep {
    std::string title, description;
    std::vector<std::string> fullDescription, completeMessage;  // pages of the quest giver's speech
    ExtraArgsType extraArgs = ExtraArgsType::NONE;
    PrizeType requirementItemType = PrizeType::NONE;
    std::string requirementItemName;
    std::int32_t requirementAmount = 0;
    bool isRequirementSeed = false;
    PrizeType prizeItemType = PrizeType::NONE;
    bool isPrizeSeed = false;
    std::vector<std::string> prizeNames;  // one of them is given
    std::vector<std::int32_t> prizeAmounts, prizeWeights;
    std::int32_t xpGiven = 0;

    std::int32_t currentAmount = 0;
    bool IsCompleted() const { return currentAmount >= requirementAmount; }
};

class DailyQuest {
public:
    std::string ID, name, iconString;
    DailyQuestKind kind = DailyQuestKind::Tracking;
    bool isTutorialQuest = false, isClanQuest = false;
    std::int32_t weight = 1;  // among those that are drawn
    // Who is asked for it, and when. 0: any level.
    std::int32_t lowestLevel = 0, highestLevel = 0, lowestClanLevel = 0, highestClanLevel = 0;
    bool isForVIPs = false;
    ClanFaction faction{};
    WorldRandomEventType event{};
    bool IsFor(const PlayerData& player) const;
    std::vector<DailyQuestStep> steps;  // one after the other; each has its own prize
    std::int32_t currentStep = 0;
    bool IsAtLastStep() const { return currentStep + 1 >= std::ssize(steps); }
    Ref<PlayerData> targetPlayerData;        // whose inventory counts
    std::vector<std::string> visitedWorlds;  // by a quest of the kind WorldTracking
    std::int32_t inventorySize = 0;          // seen by one of the kind InventorySize

    const DailyQuestStep* Step() const;  // the current one; null once all are done
    void SetCurrentProgress(std::int32_t step, std::int32_t value);
    void Fields(BSONFields& playerDocument);  // the progress that the server keeps

    // The server's counting. Answers whether the deed counted.
    bool UpdateTracking(const QuestDeed& deed);
    // For bars. What is asked of the inventory is counted there.
    std::int32_t GetProgressCurrentValue() const;
    std::int32_t GetProgressMaxValue() const { return Step() ? Step()->requirementAmount : 1; }

    // Whether the step's prize waits. Asks the inventory afresh: who is to bring items has to hold them.
    bool IsQuestCompleted();
    PickUpResult CanPlayerClaimPrize(const PlayerData& player) const;
    QuestPrize DrawPrize() const;                             // one of those that the step names
    std::int32_t GetXPGiven(const PlayerData& player) const;  // clans add to it
    // The server has agreed: takes what the step asks for and gives its prize, or the one that the reply names. Then
    // the next step begins; the last one stays. A refusal for the shop's screens comes back when the prize is a pack
    // which doesn't fit.
    std::optional<BSONObject> CompleteAndClaimPrize(PlayerData& player, const BSONObject* reply);

    // The client's: asks the server to count for those of the player's quests that wait for such a deed.
    static void EvaluateQuests(ExtraArgsType deed);
    // The goal in words: the text of the key or, without one, made up from the goal itself.
    static std::string GetLocalizedDescription(const std::string& key, const DailyQuestStep& step);

private:
    // Items and slots are counted whenever somebody asks, and when the quest is written: so both sides keep the same.
    void CountWhatIsHeld();
};

struct DailyQuestList {
    std::vector<std::shared_ptr<const DailyQuest>> quests;  // one with several steps stands here as often

    std::shared_ptr<DailyQuest> GetQuest(std::int32_t index) const;  // null for what isn't there
    std::shared_ptr<DailyQuest> FindQuest(const std::string& id) const;
};
namespace DailyQuestGiver {
inline DailyQuestList questList, tutorialQuestList;
}
namespace ClanQuestPersonalGiver {
inline DailyQuestList questList;
}
