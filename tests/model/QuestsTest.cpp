// How a record keeps track of the tutorial, daily quests and quest lines.
#include "model/data/DailyQuest.h"
#include "model/data/QuestGivers.h"
#include "model/player/ForcedTutorialStep.h"
#include "model/requests/Message.h"
#include "tests/model/RecordTest.h"
#include "tests/support/Items.h"

using namespace HandWritten;
using enum BlockType;
using testing::ElementsAre;

namespace {
class Quests : public RecordTest {
protected:
    Quests() { player.isTutorialQuestsCompleted = true; }
    ~Quests() override {
        DailyQuestGiver::tutorialQuestList = tutorial;
        QuestGivers::questGiverList = givers;
    }

    // Ten blocks to break, for 100 gems and one level.
    static std::shared_ptr<DailyQuest> Breaking(const std::string& id) {
        auto quest = std::make_shared<DailyQuest>();
        quest->ID = id;
        quest->steps = {{.extraArgs = ExtraArgsType::Break,
                         .requirementItemType = PrizeType::World_Block,
                         .requirementAmount = 10,
                         .prizeItemType = PrizeType::GEM,
                         .prizeAmounts = {100},
                         .xpGiven = 600}};
        return quest;
    }

    PlayerData player;
    const DailyQuestList tutorial = DailyQuestGiver::tutorialQuestList;
    const OrderedMap<std::string, QuestGiver> givers = QuestGivers::questGiverList;
};
}  // namespace

TEST_F(Quests, TheIntroductionAllowsOneThingAtATime) {
    using enum TutorialState;
    using enum ForcedTutorialStep;
    const std::tuple<TutorialState, ForcedTutorialStep, const char*> cases[] = {
        {TutorialPhase1, CollectCollectables, ""},
        {TutorialPhase2, BreakBlocksByTap, "move "},
        {TutorialPhase3, PlaceBlocks, ""},
        {TutorialPhase3, BreakBlocksByButton, "button 1,0 button 2,0 "},
        {TutorialPhase3, BreakBlocksByTap, "tap 1,1 tap 2,1 "},
        {TutorialPhase3, HarvestTrees, "tap -1,0 "},
        {TutorialPhase3, CollectCollectables, "move "},
        {TutorialPhase4, BreakBlocksByButton, "keys "}};
    constexpr Vector2i here{40, 30};
    for (const auto& [state, step, expected] : cases) {
        player.tutorialState = state;
        std::string allowed = player.DoesTutorialAllowJump(step) ? "move " : "";
        if (player.DoesTutorialAllowHotkeys()) allowed += "keys ";
        for (int x = -3; x <= 3; x++)
            for (int y = -3; y <= 3; y++) {
                const Vector2i tile = here + Vector2i(x, y);
                if (player.DoesTutorialAllowHitByTap(step, here, tile)) allowed += fmt::format("tap {},{} ", x, y);
                if (player.DoesTutorialAllowHitByButton(step, here, tile))
                    allowed += fmt::format("button {},{} ", x, y);
            }
        EXPECT_EQ(allowed, expected) << int(state) << " " << int(step);
    }
}

TEST_F(Quests, AnOlderRecordContinuesAfterItsLastTutorialQuest) {
    DailyQuestGiver::tutorialQuestList = {{Breaking("a"), Breaking("b"), Breaking("c")}};
    PlayerData old = NewcomerWith({{"tutorialQuestCompleteState", false},
                                   {"lastTutorialQuest", "b"},
                                   {"btrackQuestStepProgress", List({10})},
                                   {"ctrackQuestStepProgress", List({4})}});
    ASSERT_EQ(old.GetTutorialQuests().size(), 2u);
    EXPECT_EQ(old.GetTutorialQuest("c")->Step()->currentAmount, 0);

    old.CompleteTutorialQuest("a");
    old.CompleteTutorialQuest("b");
    EXPECT_EQ(std::tuple(old.gems, old.xpLevel, old.isTutorialQuestsCompleted), std::tuple(100, 2, false));
    EXPECT_TRUE(old.SetTutorialQuestStatus(0, 0, 10));
    old.CompleteTutorialQuest("c");
    EXPECT_EQ(std::tuple(old.gems, old.isTutorialQuestsCompleted), std::tuple(200, true));

    EXPECT_TRUE(
        NewcomerWith({{"tutorialQuestCompleteState", false}, {"tutorialIDListKey", 1}}).isTutorialQuestsCompleted);
}

TEST_F(Quests, ADailyQuestIsCompletedOnceAndThenFreesItsSlot) {
    for (DailyQuestHolder& slot : player.dailyQuests) slot.nextTimeSlotIsAvailable = At(1);
    player.AddDailyQuest(Breaking("first"), 1);
    player.AddDailyQuest(Breaking("second"), 1);
    EXPECT_EQ(player.dailyQuests[1].currentQuest->ID, "first");
    EXPECT_FALSE(player.SetQuestStatus(1, 0, 9));
    EXPECT_FALSE(player.IsQuestNotificationNeeded());
    EXPECT_TRUE(player.SetQuestStatus(1, 0, 10));
    EXPECT_FALSE(player.SetQuestStatus(1, 0, 11));
    EXPECT_TRUE(player.IsQuestNotificationNeeded());

    for (const char* id : {"3", "4", "5", "6"}) player.AddDailyQuest(Breaking(id), 1);
    EXPECT_EQ(player.dailyQuests[1].currentQuest->ID, "3");
    EXPECT_THAT(player.previousThreeDailyQuestIds, ElementsAre("second", "3", "4", "5", "6"));

    player.DiscardDailyQuest(1);
    SetNow(At(0, 3.9));
    EXPECT_FALSE(player.IsDailyQuestNotificationNeeded(false));
    SetNow(At(0, 4.1));
    EXPECT_TRUE(player.IsDailyQuestNotificationNeeded(false));
}

TEST_F(Quests, ItemsAreHandedInForThePrize) {
    const auto quest = Breaking("bring");
    quest->steps = {{.extraArgs = ExtraArgsType::Collect,
                     .requirementItemType = PrizeType::InventoryItem,
                     .requirementItemName = "SoilBlock",
                     .requirementAmount = 10,
                     .prizeItemType = PrizeType::InventoryItem,
                     .prizeNames = {"Sand", "Granite"},
                     .prizeAmounts = {1, 5},
                     .prizeWeights = {0, 1}}};
    player.AddDailyQuest(quest, 0);
    player.AddItemToInventory(soil, 25);
    EXPECT_TRUE(quest->IsQuestCompleted());
    quest->CompleteAndClaimPrize(player, nullptr);
    EXPECT_EQ(std::pair(player.GetCount(soil), player.GetCount(InventoryKey(Granite))), std::pair(15, 5));

    // The prize that the server sends replaces the one in the table.
    const BSONObject pickaxe = Message("").Add("inventoryBlockType", 53).Add("durability", 7).Document();
    const BSONObject reply = Message("CdQ").Add("qPI", 0x05000035).Add("qPA", 1).Add("IDK", pickaxe).Document();
    quest->CompleteAndClaimPrize(player, &reply);
    EXPECT_EQ(player.GetItemDurability(InventoryKey(WeaponPickAxe)), 7);
    EXPECT_FALSE(quest->IsQuestCompleted());  // five are still missing

    const int gems = player.gems;
    Breaking("not done")->CompleteAndClaimPrize(player, nullptr);
    EXPECT_EQ(player.gems, gems);
    const auto done = Breaking("done");
    done->SetCurrentProgress(0, 10);
    const BSONObject many = Message("CdQ").Add("qPT", int(PrizeType::GEM)).Add("qPA", 250).Document();
    done->CompleteAndClaimPrize(player, &many);
    EXPECT_EQ(player.gems, gems + 250);
}

TEST_F(Quests, OnlyMatchingDeedsCount) {
    using enum ExtraArgsType;
    const InventoryKey soilSeed{SoilBlock, InventoryItemType::Seed};
    const struct {
        DailyQuestStep asked;
        QuestDeed deed;
        int counted;
    } cases[] = {
        {{.extraArgs = Break, .requirementItemType = PrizeType::World_Block}, {Break, 1, soil}, 1},
        {{.extraArgs = Break, .requirementItemType = PrizeType::World_Block}, {Place, 1, soil}, 0},
        {{.extraArgs = Break, .requirementItemType = PrizeType::World_Block, .requirementItemName = "SoilBlock"},
         {Break, 1, soil},
         1},
        {{.extraArgs = Break, .requirementItemType = PrizeType::World_Block, .requirementItemName = "Sand"},
         {Break, 1, soil},
         0},
        {{.extraArgs = Recycle, .requirementItemType = PrizeType::InventoryItem, .requirementItemName = "SoilBlock"},
         {Recycle, 3, soilSeed},
         0},
        {{.extraArgs = Collect, .requirementItemType = PrizeType::GEM}, {Collect, 7}, 7},
        {{.extraArgs = CollectXP, .requirementItemType = PrizeType::XP}, {CollectXP, 5000}, 20},  // at most that
        {{.extraArgs = CollectXP, .requirementItemType = PrizeType::XP}, {CollectXP, -5}, 0},
        {{.extraArgs = FishCatchSpecies, .requirementItemName = "Herring"}, {FishCatchSpecies, 1, {}, "herring"}, 1},
    };
    for (auto [asked, deed, counted] : cases) {
        asked.requirementAmount = 20;
        DailyQuest quest;
        quest.steps = {asked};
        EXPECT_EQ(quest.UpdateTracking(deed), counted > 0) << int(deed.kind);
        EXPECT_EQ(quest.steps[0].currentAmount, counted) << int(deed.kind) << " " << asked.requirementItemName;
    }

    DailyQuest travelling;
    travelling.kind = DailyQuestKind::WorldTracking;
    travelling.steps = {{.extraArgs = Explore, .requirementAmount = 5}};
    for (const char* world : {"HOME", "AWAY", "HOME"}) travelling.UpdateTracking({Explore, 1, {}, world});
    EXPECT_EQ(travelling.steps[0].currentAmount, 2);
}

TEST_F(Quests, AQuestLineAsksForAttentionWhenAPhaseCanBeCompleted) {
    QuestGiver smith{.ID = "Smith", .questLine = {{}, {}, {}}};
    smith.questLine[1].completeRequirements = {{QuestItemType::XP, None, 2}, {QuestItemType::VIP, None, 1}};
    QuestGivers::questGiverList.Set("Smith", smith);
    for (DailyQuestHolder& slot : player.dailyQuests) slot.nextTimeSlotIsAvailable = At(1);
    player.StartQuest("Smith", 3);
    EXPECT_EQ(player.StartQuestNextPhase("Smith"), PhaseState::OnGoing);
    player.GiveExperience(600);
    EXPECT_FALSE(player.IsQuestNotificationNeeded());
    player.IncreaseVipTime(1);
    EXPECT_TRUE(player.IsQuestNotificationNeeded());

    player.StartQuestNextPhase("Smith");
    EXPECT_EQ(player.StartQuestNextPhase("Smith"), PhaseState::OnGoing);
    EXPECT_EQ(player.QuestPhaseState("Smith"), PhaseState::Ended);  // it was already in its last phase
    EXPECT_EQ(player.StartQuestNextPhase("Smith"), PhaseState::Ended);
}

// If the leprechaun asked for a clover leaf as a block, no player could ever have one.
TEST(QuestGivers, AskForItemsThatPlayersCanHave) {
    for (const std::string& id : QuestGivers::GetIDs())
        for (const QuestGiverPhase& phase : QuestGivers::GetQuestGiver(id)->questLine) {
            std::vector<QuestItem> items = phase.completeRequirements;
            items.push_back(phase.prize);
            for (const QuestItem& item : items)
                if (item.blockType != BlockType::None) {
                    EXPECT_EQ(item.Key(), InventoryKey(item.blockType)) << id << ": " << NameOf(item.blockType);
                }
        }
}
