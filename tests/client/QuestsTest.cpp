// What the game asks for and rewards, after the server's answers.
#include "engine/ui/ScrollView.h"
#include "features/quests/Quests.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/data/DailyQuest.h"
#include "model/data/QuestGivers.h"
#include "model/player/AchievementState.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/Hear.h"
#include "tests/client/RoomStage.h"

using testing::HasSubstr;
using testing::Not;

TEST_F(HudStage, AQuestSlotIsClosedAfterItsPrizeAsLongAsTheServerSays) {
    Enter();
    me->AddDailyQuest(DailyQuestGiver::questList.GetQuest(0), 1);
    DailyGuestGiverUI::SetupForDailyQuests();
    ControllerHelper::rootUI->Open(Screen::DailyGuestGiverUI);
    Run(1);
    const auto hear = [](bool isGranted) {
        Hear(Message("CdQ")
                 .Add(NetStrings::QuestIDKey, 1)
                 .AddIf(!isGranted, NetStrings::ErrorReason, "no room")
                 .Add(NetStrings::QuestPrizeType, PrizeType::GEM)
                 .Add(NetStrings::QuestPrizeAmount, 70)
                 .Add("DT", BrindleTime::Get().AddDays(1).ticks));
        Run(0.5f);
    };
    const Node* place = ControllerHelper::rootUI->GetMenufromCache(Screen::DailyGuestGiverUI)->RowsOf("Slots/Slot")[1];
    hear(false);
    EXPECT_TRUE(place->Find("Prize")->IsActive());
    hear(true);
    EXPECT_FALSE(place->Find("Prize")->IsActive());
    EXPECT_FALSE(place->Find("Button")->IsActive()) << "nothing to choose yet";
}

namespace {
class Quests : public RoomStage {
protected:
    Quests() { EnterRoom(); }

    static void Open(Screen screen) {
        ControllerHelper::rootUI->Open(screen);
        Run(1);
        ASSERT_EQ(Top(), screen);
    }
    static std::string Button() { return Says("PositiveButton/PositiveText"); }
    // Reads to the end, presses the last button, and returns its text.
    static std::string Agree() {
        for (int i = 0; i < 9 && Button() == Text("NEXT"); i++) TapOn("PositiveButton");
        const std::string last = Button();
        TapOn("PositiveButton");
        return last;
    }
    static Node& Place(int i) { return *Shown().RowsOf("Slots/Slot")[i]; }
    static std::string Title(int i) { return BaseMenuUI::FindComponent<Label>(&Place(i), "Title")->Text(); }
};

struct Board {
    RepeatingQuestsType type;
    const char *ask, *progress, *discard, *complete;
    const DailyQuestList& quests;
    const char* quest;  // the one that is accepted
};
}  // namespace

TEST_F(Quests, AStoryTakesWhatItAsksForAndGivesItsPrize) {
    const InventoryKey butterfly(BlockType::ButterflyDayZebraLongtail), scroll(BlockType::ConsumableRedScroll);
    QuestGiverUI::questGiver = QuestGivers::GetQuestGiver("Butterfly");
    Open(Screen::QuestGiverUI);
    Sent();
    EXPECT_EQ(Agree(), Text("ACCEPT"));
    EXPECT_THAT(Sent(), HasSubstr("ID='QSt'"));
    EXPECT_TRUE(IsSeen("Goal"));
    EXPECT_EQ(Agree(), Text("OKAY")) << "nothing to bring yet";
    EXPECT_EQ(Top(), Screen::GameplayUI);

    Open(Screen::QuestGiverUI);
    me->AddItemToInventory(butterfly, 2);  // somebody has given them meanwhile
    Run(0.1f);
    const auto slots = std::exchange(me->inventorySlots, std::int16_t(1));
    Sent();
    Agree();
    EXPECT_THAT(Sent(), Not(HasSubstr("CQp"))) << "there is no room for the prize";
    EXPECT_EQ(Says("HeaderText"), Text("INVENTORY_FULL"));
    CloseAll();
    me->inventorySlots = slots;
    for (const bool isGranted : {false, true}) {
        Open(Screen::QuestGiverUI);
        EXPECT_EQ(Agree(), Text("COMPLETE"));
        EXPECT_THAT(Sent(), HasSubstr("ID='CQp' QuestIDKey='Butterfly' QuestPhase=1"));
        Hear(Message("CQp").AddIf(isGranted, NetStrings::QuestPhaseKey, 1), 0.7f);
        EXPECT_EQ(me->GetCount(butterfly), isGranted ? 1 : 2);
        EXPECT_EQ(me->GetCount(scroll), int(isGranted));
        EXPECT_EQ(me->GetCurrentQuestPhase("Butterfly"), isGranted ? 2 : 1);
        EXPECT_EQ(Top(), isGranted ? Screen::GenericClaimPopupUI : Screen::GameplayUI);
    }
    Press(Key::Escape);
    Run(0.7f);
    EXPECT_EQ(Agree(), Text("OKAY")) << "the next one asks for another butterfly";
}

TEST_F(Quests, AStoryRestartsOnlyAfterConfirmation) {
    const QuestGiver* hero = QuestGiverUI::questGiver = QuestGivers::GetQuestGiver("SuperHero");
    for (const bool isYes : {false, true}) {
        if (!isYes) me->StartQuest(hero->ID, hero->GetQuestlineLength());
        while (me->QuestPhaseState(hero->ID) != PhaseState::Ended) me->StartQuestNextPhase(hero->ID);
        Open(Screen::QuestGiverUI);
        Sent();
        TapOn("Restart");
        TapOn(isYes ? "PositiveButton" : "NegativeButton");
        EXPECT_EQ(me->IsQuestStarted(hero->ID), !isYes);
        EXPECT_EQ(Sent().find("ID='QDiscard'") != std::string::npos, isYes);
        CloseAll();
    }
}

TEST_F(Quests, TheBoardHandsOutAndRewardsQuests) {
    me->clanId = 1;
    const Board boards[] = {
        {RepeatingQuestsType::DailyQuest, "SdQ", "UdQ", "DdQ", "CdQ", DailyQuestGiver::questList, "plant"},
        {RepeatingQuestsType::ClanQuestPersonal, "ScQp", "UcQp", "DcQp", "CcQp", ClanQuestPersonalGiver::questList,
         "4"}};
    for (const Board& board : boards) {
        SCOPED_TRACE(board.ask);
        const bool isOfClan = board.type == RepeatingQuestsType::ClanQuestPersonal;
        const auto& slots = isOfClan ? me->clanQuestsPersonal : me->dailyQuests;
        DailyGuestGiverUI::questsType = board.type;
        Open(Screen::DailyGuestGiverUI);
        const auto take = [&] {
            Sent();
            Tap(Place(1).Find("Button"));
            EXPECT_THAT(Sent(), HasSubstr(std::string("ID='") + board.ask + "' QuestIDKey=1"));
            const auto& all = board.quests.quests;
            const auto found = std::ranges::find(all, board.quest, [](const auto& each) { return each->ID; });
            Hear(Message(board.ask).Add(NetStrings::IndexKey, 1).Add(NetStrings::QuestIDKey, int(found - all.begin())),
                 1);
            ASSERT_EQ(Top(), Screen::DailyQuestNPCUI) << "the quest is explained first";
            EXPECT_EQ(Agree(), Text("OKAY"));
            EXPECT_NE(Title(1), Text("QUEST_AVAILABLE"));
        };
        take();
        Tap(Place(1).Find("Discard"));
        TapOn("NegativeButton");
        EXPECT_THAT(Sent(), Not(HasSubstr(board.discard)));
        Tap(Place(1).Find("Discard"));
        TapOn("PositiveButton");
        EXPECT_THAT(Sent(), HasSubstr(std::string("ID='") + board.discard + "' QuestIDKey=1"));
        Hear(Message(board.discard).Add(NetStrings::QuestIDKey, 1));
        EXPECT_EQ(Title(1), Text("NEW_QUEST_IN"));
        EXPECT_FALSE(Place(1).Find("Button")->IsActive() || Place(1).Find("Discard")->IsActive());
        const_cast<DailyQuestHolder&>(slots[1]).nextTimeSlotIsAvailable = BrindleTime::Get();
        CloseAll();
        DailyGuestGiverUI::questsType = board.type;
        Open(Screen::DailyGuestGiverUI);
        EXPECT_TRUE(Place(1).Find("Button")->IsActive()) << "the waiting time is over";

        take();
        const int needed = slots[1].currentQuest->GetProgressMaxValue();
        for (const int done : {needed - 1, needed})
            Hear(Message(board.progress)
                     .Add(NetStrings::QuestIDKey, 1)
                     .Add(NetStrings::QuestPhaseKey, 0)
                     .Add(NetStrings::QuestPhaseStatus, done));
        EXPECT_EQ(BaseMenuUI::FindComponent<Label>(&Place(1), "Button/Text")->Text(), Text("COMPLETE") + "!");
        const InventoryKey prize(BlockType::Fertilizer);
        for (const bool isGranted : {false, true}) {
            Tap(Place(1).Find("Button"));
            EXPECT_EQ(Agree(), Text("CLAIM"));
            EXPECT_THAT(Sent(), HasSubstr(std::string("ID='") + board.complete));
            const int gems = me->gems, held = me->GetCount(prize);
            Hear(Message(board.complete)
                     .Add(NetStrings::QuestIDKey, 1)
                     .AddIf(!isGranted, NetStrings::ErrorReason, "?")
                     .Add(NetStrings::QuestPrizeType, isOfClan ? PrizeType::GEM : PrizeType::InventoryItem)
                     .Add(NetStrings::QuestPrizeAmount, 3)
                     .AddIf(!isOfClan, NetStrings::QuestPrizeItem, InventoryKey::InventoryKeyToInt(prize))
                     .Add("DT", BrindleTime::Get().AddDays(1).ticks),
                 1);
            EXPECT_EQ(me->gems, gems + (isGranted && isOfClan ? 3 : 0));
            EXPECT_EQ(me->GetCount(prize), held + (isGranted && !isOfClan ? 3 : 0));
            EXPECT_EQ(Top(), isGranted ? Screen::GenericClaimPopupUI : Screen::DailyGuestGiverUI);
        }
        CloseAll();
    }
}

TEST_F(Quests, AnAchievementIsClaimedInTheJournal) {
    const int hoarder = int(Achievement::Hoarder);
    const auto hear = [&](const char* what, int level, float seconds = 0.7f) {
        Hear(Message("A").Add(what, std::vector<std::int32_t>{hoarder, level}), seconds);
    };
    const auto row = [&]() -> Node& {
        const Rows& rows = Shown().RowsOf("List/Row");
        const std::string title = TextManager::GetAchievementTitle(Achievement::Hoarder, false);
        for (int i = 0; i < rows.Count(); i++)
            if (BaseMenuUI::FindComponent<Label>(rows[i], "Title")->Text() == title) return *rows[i];
        throw std::runtime_error("it isn't in the journal");
    };
    AchievementsUI::SetupAchievementsUI(false, Achievement::Hoarder);
    Open(Screen::AchievementsUI);
    EXPECT_FALSE(row().Find("Button")->IsActive());
    hear(NetStrings::AchievementLevelComplete, 1);
    const auto isNewsOnTheOtherPage = [] {
        TapOn("Tabs/Quests");
        const bool isNews = IsSeen("Tabs/Achievements/Notification");
        TapOn("Tabs/Achievements");
        return isNews;
    };
    EXPECT_FALSE(IsSeen("Tabs/Achievements/Notification")) << "they are being read";
    EXPECT_TRUE(isNewsOnTheOtherPage());
    EXPECT_EQ(BaseMenuUI::FindComponent<Label>(&row(), "Button/Text")->Text(), Text("CLAIM"));
    Shown().FindComponent<ScrollView>("List")->ScrollTo(row().rectangle);
    Run(0.3f);
    Sent();
    Tap(row().Find("Button"));
    EXPECT_THAT(Sent(), HasSubstr(fmt::format("AchievementRewardClaimed=[{} 1]", hoarder)));
    const auto reward = AchievementState::GetReward(Achievement::Hoarder, 1).value();
    Changes();
    for (const auto& [reason, text] : {std::pair(1, "INVENTORY_FULL"), {2, "ERROR"}, {3, "STACK_FULL"}}) {
        Hear(Message("A")
                 .Add(NetStrings::AchievementFailure, reason)
                 .Add(NetStrings::AchievementType, hoarder)
                 .Add(NetStrings::levelKey, 1),
             0.7f);
        EXPECT_EQ(Says("HeaderText"), Text(text));
        EXPECT_EQ(Changes(), "");
        Press(Key::Escape);
        Run(0.7f);
    }
    hear(NetStrings::AchievementRewardClaimed, 1);
    EXPECT_NE(Changes(), "");
    EXPECT_EQ(reward.type == AchievementRewardType::Gem ? me->gems : reward.amount, reward.amount);
    EXPECT_EQ(Top(), Screen::GenericClaimPopupUI);
    Press(Key::Escape);
    Run(0.7f);
    EXPECT_FALSE(row().Find("Button")->IsActive()) << "it can't be claimed twice";
    EXPECT_TRUE(row().Find("Stars")->IsActive());
    const int last = AchievementState::GetAchievementMaxLevel(Achievement::Hoarder);
    for (int level = 2; level <= last; level++) {
        EXPECT_FALSE(row().Find("Completed")->IsActive());
        hear(NetStrings::AchievementLevelComplete, level);
        hear(NetStrings::AchievementRewardClaimed, level);
        Press(Key::Escape);
        Run(0.7f);
    }
    EXPECT_TRUE(row().Find("Completed")->IsActive());
    EXPECT_FALSE(row().Find("Button")->IsActive() || row().Find("Prize/Other")->IsActive());
    EXPECT_FALSE(isNewsOnTheOtherPage());
}

// A phase with several ways to pay, as the tower's keeper offers.
TEST_F(Quests, IgorIsPaidInSoulsOrGemsAfterConfirmation) {
    const QuestGiver* igor = QuestGivers::GetQuestGiver("Igor");
    StaticPlayer::currentWorldRandomEvents = {WorldRandomEventType::HalloweenTower};
    StaticPlayer::currentWorldRandomEventEndTimes = {BrindleTime::Get().AddDays(1)};
    me->gems = 100;
    me->StartQuest(igor->ID, igor->GetQuestlineLength());
    me->StartQuestNextPhase(igor->ID);
    QuestGiverUI::questGiver = igor;
    Open(Screen::QuestGiverUI);
    const auto pay = [](int way) { Tap(Shown().RowsOf("Goal/Wanted/Item")[way]->Find("Pay")); };
    pay(1);
    EXPECT_EQ(Top(), Screen::PopupBuyMoreGems);
    Press(Key::Escape);
    Run(0.7f);
    pay(0);
    EXPECT_EQ(Top(), Screen::QuestGiverUI) << "no souls";
    const InventoryKey soul(BlockType::CollectableLostSoulHalloween);
    me->AddItemToInventory(soul, 5);
    for (const bool isYes : {false, true}) {
        Sent();
        pay(0);
        TapOn(isYes ? "PositiveButton" : "NegativeButton");
        EXPECT_EQ(Sent().find("ID='TTjW'") != std::string::npos, isYes);
        EXPECT_EQ(me->GetCount(soul), 5) << "the server takes them";
    }
    SceneLoader::WorldJoinSuccess();  // the player doesn't go after all
    StaticPlayer::GetAndResetLastWorldBeforeTeleport();
    ControllerHelper::networkClient->ClearTryToJoinActions();
}

TEST_F(Quests, TutorialQuestsEndInTheJournalAndThenTheirGiverLeaves) {
    for (const char* id : {"Tutorial1", "Tutorial2"})
        me->tutorialQuests.push_back(DailyQuestGiver::tutorialQuestList.FindQuest(id));
    for (const auto& quest : me->tutorialQuests) quest->targetPlayerData = me.get();
    me->isTutorialQuestsCompleted = false;
    world->SetBlock(BlockType::None, here + Vector2i{1, 0});
    world->SetBlock(BlockType::TutorialQuestNPC, here + Vector2i{1, 0});
    AchievementsUI::SetupAchievementsUI(true);
    Open(Screen::AchievementsUI);
    for (int i = 0; i < 2; i++) {
        const std::string id = me->tutorialQuests[0]->ID;
        Hear(Message("UdQ")
                 .Add(NetStrings::QuestIDKey, 0)
                 .Add(NetStrings::QuestPhaseKey, 0)
                 .Add(NetStrings::QuestPhaseStatus, me->tutorialQuests[0]->GetProgressMaxValue())
                 .Add(NetStrings::tutorialState, true));
        Tap(Shown().RowsOf("List/Row")[0]->Find("Button"));
        ASSERT_EQ(Top(), Screen::DailyQuestNPCUI);
        Sent();
        EXPECT_EQ(Agree(), Text("CLAIM"));
        EXPECT_THAT(Sent(), HasSubstr("ID='CtQ' QuestIDKey='" + id + "'"));
        const int gems = me->gems;
        Hear(Message("CtQ")
                 .Add(NetStrings::QuestIDKey, id)
                 .Add(NetStrings::QuestPrizeType, PrizeType::GEM)
                 .Add(NetStrings::QuestPrizeAmount, 50),
             1);
        EXPECT_EQ(me->gems, gems + 50);
        ASSERT_EQ(Top(), Screen::GenericClaimPopupUI);
        EXPECT_TRUE(world->ContainsBlock(BlockType::TutorialQuestNPC));
        TapOn("ActionButton");
        Run(0.5f);
    }
    EXPECT_TRUE(me->isTutorialQuestsCompleted);
    EXPECT_FALSE(world->ContainsBlock(BlockType::TutorialQuestNPC));
}

TEST_F(Quests, TheTotalOfAllStarsBringsAPrize) {
    const int needed = AchievementState::GetAmountRequirementForLevel(Achievement::Total, 1);
    const auto claim = [&](int stars) {
        AchievementState& state = me->achievementState;
        for (int i = 1; i < AchievementState::count && state.GetTotalAchievementsClaimed() < stars; i++)
            for (int level = 1; level <= AchievementState::GetAchievementMaxLevel(Achievement(i)); level++)
                if (state.GetTotalAchievementsClaimed() < stars)
                    state.SetLocalAchievementRewardLevel(Achievement(i), level);
    };
    for (const int missing : {1, 0}) {
        claim(needed - missing);
        AchievementsUI::SetupAchievementsUI(false);
        Open(Screen::AchievementsUI);
        EXPECT_EQ(IsSeen("Sum/Claim"), missing == 0);
        TapOn("Tabs/Quests");
        EXPECT_FALSE(IsSeen("Sum/Claim"));
        TapOn("Tabs/Achievements");
        if (missing) CloseAll();
    }
    Sent();
    TapOn("Sum/Claim");
    EXPECT_THAT(Sent(), HasSubstr("AchievementRewardClaimed=[0 1]"));
    Changes();
    Hear(Message("A").Add(NetStrings::AchievementRewardClaimed, std::vector<std::int32_t>{0, 1}), 0.7f);
    EXPECT_NE(Changes(), "");
    ASSERT_EQ(Top(), Screen::GenericClaimPopupUI);
    Press(Key::Escape);
    Run(0.7f);
    EXPECT_FALSE(IsSeen("Sum/Claim"));
    EXPECT_TRUE(IsSeen("Sum/Next"));
    me->achievementState.SetLocalAchievementRewardLevel(Achievement::Total,
                                                        AchievementState::GetAchievementMaxLevel(Achievement::Total));
    for (const char* tab : {"Tabs/Quests", "Tabs/Achievements"}) TapOn(tab);
    EXPECT_FALSE(IsSeen("Sum/Next")) << "there is no next prize";
}
