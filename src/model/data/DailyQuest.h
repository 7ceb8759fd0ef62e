// Repeating quests: daily ones, personal ones of clan members, and those of the tutorial. The quests in the tables are
// templates, in the order that the server uses for their numbers; players get copies.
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
// What a quest asks for or gives.
enum class PrizeType : std::int32_t {
    NONE, World_Block, InventoryItem, ItemPack, VIP, GEM, XP, ShopItem, AIEnemy, REDIDORE, ItemCategory,
    FishSpeciesOrSize
};
enum class DailyQuestKind : std::int32_t { Tracking, WorldTracking, InventorySize };
// clang-format on

// Something that a player has just done, as counted by quests and achievements.
struct QuestDeed {
    ExtraArgsType kind{};
    int amount = 1;
    InventoryKey item = {};  // the item involved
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
    std::int32_t weight = 1;  // when quests are drawn at random
    // Which players can get the quest, and when. 0: any level.
    std::int32_t lowestLevel = 0, highestLevel = 0, lowestClanLevel = 0, highestClanLevel = 0;
    bool isForVIPs = false;
    ClanFaction faction{};
    WorldRandomEventType event{};
    bool IsFor(const PlayerData& player) const;
    std::vector<DailyQuestStep> steps;  // one after the other; each has its own prize
    std::int32_t currentStep = 0;
    bool IsAtLastStep() const { return currentStep + 1 >= std::ssize(steps); }
    Ref<PlayerData> targetPlayerData;        // whose inventory counts
    std::vector<std::string> visitedWorlds;  // for quests of the kind WorldTracking
    std::int32_t inventorySize = 0;          // for quests of the kind InventorySize

    const DailyQuestStep* Step() const;  // the current one; null once all are done
    void SetCurrentProgress(std::int32_t step, std::int32_t value);
    void Fields(BSONFields& playerDocument);  // the progress that the server keeps

    // Called by the server. Returns whether the deed counted.
    bool UpdateTracking(const QuestDeed& deed);
    // For progress bars. Items to bring are counted in the inventory.
    std::int32_t GetProgressCurrentValue() const;
    std::int32_t GetProgressMaxValue() const { return Step() ? Step()->requirementAmount : 1; }

    // Whether the step's prize can be claimed. Counts the inventory again, as items to bring must still be there.
    bool IsQuestCompleted();
    PickUpResult CanPlayerClaimPrize(const PlayerData& player) const;
    QuestPrize DrawPrize() const;                             // one of the step's prizes
    std::int32_t GetXPGiven(const PlayerData& player) const;  // with the clan's bonus
    // Called once the server has agreed: takes what the step asks for and gives its prize, or the one in the reply.
    // Then the next step begins, if there is one. For a prize pack that doesn't fit, returns a refusal for the shop's
    // screens.
    std::optional<BSONObject> CompleteAndClaimPrize(PlayerData& player, const BSONObject* reply);

    // Called by the client: asks the server to count the deed for those of the player's quests that need it.
    static void EvaluateQuests(ExtraArgsType deed);
    // The goal in words: the text of the key or, if there is none, one composed from the goal itself.
    static std::string GetLocalizedDescription(const std::string& key, const DailyQuestStep& step);

private:
    // Counts items and slots at each query and when the quest is written, so that client and server agree.
    void CountWhatIsHeld();
};

struct DailyQuestList {
    std::vector<std::shared_ptr<const DailyQuest>> quests;  // a quest with several steps is listed once per step

    std::shared_ptr<DailyQuest> GetQuest(std::int32_t index) const;  // null if there is none
    std::shared_ptr<DailyQuest> FindQuest(const std::string& id) const;
};
namespace DailyQuestGiver {
inline DailyQuestList questList, tutorialQuestList;
}
namespace ClanQuestPersonalGiver {
inline DailyQuestList questList;
}
