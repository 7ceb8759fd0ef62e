// The journal, the notices that open it, the quest board, and the characters who tell a story: when opened again, after
// a refusal, and with somebody else's quests.
#include "base/Settings.h"
#include "features/clans/MyClan.h"
#include "features/quests/QuestPieces.h"
#include "features/quests/Quests.h"
#include "model/config/CommonValues.h"
#include "model/config/text/TextManager.h"
#include "model/data/DailyQuest.h"
#include "model/data/QuestGivers.h"
#include "model/player/AchievementState.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/Hear.h"
#include "tests/client/Played.h"

using enum BlockType;

namespace {
class Journal : public Played {
protected:
    ~Journal() override {
        BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
        MyClan::Get().world.clear();
    }

    // What the notice next to the options button says, or nothing while there is none.
    std::string Notice() const {
        const Node* notice = hud->GetAchievementNotification()->node;
        return notice->rectangle->Width() < 5 ? "" : Reads(*notice);
    }
    void PressNotice() const {
        BaseMenuUI::FindComponent<Button>(hud->GetAchievementNotification()->node, "Plate")->clicked.Call();
    }
    Message Reached(Achievement achievement, int level) const {
        return Message("A").Add(NetStrings::AchievementLevelComplete,
                                std::vector<std::int32_t>{int(achievement), level});
    }
    std::string OpenJournal(bool quests) {
        AchievementsUI::SetupAchievementsUI(quests);
        return Show(Screen::AchievementsUI);
    }
};
}  // namespace

TEST_F(Journal, NoticesComeOneAfterTheOther) {
    EXPECT_EQ(Notice(), "");
    LoadingScreenController::ShowLoading();
    ::Hear(Reached(Achievement::Hoarder, 1));
    Run(1);
    EXPECT_EQ(Notice(), "") << "the loading screen would hide it";
    LoadingScreenController::HideLoading();
    Run(0.6f);
    EXPECT_EQ(Notice(), "Hoarder / Achievement! Tap to see it");
    Hear(Reached(Achievement::Fashionista, 1));
    Hear(Reached(Achievement::Fashionista, 2));
    Hear(Reached(Achievement::Total, 1));
    Hear(Reached(Achievement::Veteran, 1));
    EXPECT_EQ(Notice(), "Hoarder / Achievement! Tap to see it") << "the others wait";
    Run(8);
    EXPECT_EQ(Notice(), "Fashionista / Achievement! Tap to see it");
    PressNotice();
    EXPECT_EQ(Happened(), "opens AchievementsUI");
    Back();
    EXPECT_EQ(Notice(), "Veteran / Achievement! Tap to see it") << "each is shown once, and the total not at all";
    AchievementsUI::areClaimed = true;
    Hear(Reached(Achievement::Hoarder, 2));
    EXPECT_FALSE(AchievementsUI::HaveAchievementsBeenClaimed());
    hud->GetAchievementNotification()->ShowLevelUp();
    Run(1);
    EXPECT_EQ(Notice(), "Level up / Tap to see it") << "it can't wait";
    Run(8);
    EXPECT_EQ(Notice(), "Hoarder / Achievement! Tap to see it");
    Run(9);
    EXPECT_EQ(Notice(), "") << "all were shown";
    me->tutorialState = TutorialState::TutorialPhase3;
    Hear(Reached(Achievement::Hoarder, 3));
    EXPECT_EQ(Notice(), "") << "newcomers are busy with the tutorial";
    me->tutorialState = TutorialState::TutorialCompleted;
    Run(1);
    EXPECT_NE(Notice(), "");
    Hear(Reached(Achievement::Veteran, 2));
    Leave();
    EnterRoom();
    Run(1);
    EXPECT_EQ(Notice(), "") << "that was in the last world";
}

TEST_F(Journal, FindingTheLastRequiredItemIsAnnounced) {
    me->AddDailyQuest(DailyQuestGiver::questList.FindQuest("bringglass"), 0);
    const InventoryKey glass(GlassBlock);
    me->AddItemToInventory(glass, 9);
    Run(1);
    EXPECT_EQ(Notice(), "");
    me->AddItemToInventory(glass, 1);
    Run(1);
    EXPECT_THAT(Notice(), testing::EndsWith(" / Quest done! Tap to see it"));
    Run(9);
    me->AddItemToInventory(glass, 1);
    Run(1);
    EXPECT_EQ(Notice(), "") << "only once";
}

TEST_F(Journal, OpensAtTheQuestThatWasAnnounced) {
    me->isTutorialQuestsCompleted = false;
    for (int i = 1; i <= 4; i++) {  // these are at the top, and have rewards to claim
        me->tutorialQuests.push_back(DailyQuestGiver::tutorialQuestList.FindQuest(fmt::format("Tutorial{}", i)));
        me->tutorialQuests.back()->targetPlayerData = me.get();
        me->tutorialQuests.back()->SetCurrentProgress(0, me->tutorialQuests.back()->GetProgressMaxValue());
    }
    me->AddDailyQuest(DailyQuestGiver::questList.FindQuest("bringglass"), 0);
    me->AddItemToInventory(InventoryKey(GlassBlock), 10);
    Run(1);
    PressNotice();
    Run(1);
    ASSERT_EQ(Top(), Screen::AchievementsUI);
    const std::string title = me->dailyQuests[0].currentQuest->Step()->title;
    const Rows& rows = Shown().RowsOf("List/Row");
    int row = 0;
    while (BaseMenuUI::FindComponent<Label>(rows[row], "Title")->Text() != title) row++;
    EXPECT_GT(row, 3);
    EXPECT_TRUE(Piece("List")->rectangle->Contains(rows[row]->rectangle->OnScreen().Center()));
}

TEST_F(Journal, AsksTheServerOnlyWhenThereMayBeProgress) {
    AchievementUtility::InventorySlotsRefreshed();
    EXPECT_EQ(Happened(), "sends A AE=2, sends A AE=6, sends A AE=14, sends A AE=24");
    const int needed = AchievementState::GetAmountRequirementForLevel(Achievement::Fashionista, 1);
    int clothes = 0;
    for (int i = 0; clothes < needed; i++) {
        const InventoryKey item{BlockType(i)};
        if (item.itemType != InventoryItemType::WearableItem) continue;
        Sent();
        me->AddItemToInventory(item, 1);
        EXPECT_EQ(!Sent().empty(), ++clothes == needed) << clothes;
    }
    me->AddDailyQuest(DailyQuestGiver::questList.FindQuest("plant"), 0);
    Happened();
    DailyQuest::EvaluateQuests(ExtraArgsType::Plant);
    EXPECT_EQ(Happened(), "sends EdQ QuestIDKey=plant");
    DailyQuest::EvaluateQuests(ExtraArgsType::Trade);
    EXPECT_EQ(Happened(), "");
}

TEST_F(Journal, ListsThePlayersQuests) {
    const auto list = [&] {
        BrindleTime::SetTimeOffset(BrindleTime::Get().AddSeconds(2), 0, 0);  // it is updated each second
        Run(0.2f);
        std::string all;
        const Rows& rows = Shown().RowsOf("List/Row");
        for (int i = 0; i < rows.Count(); i++) all += "\n" + Reads(*rows[i]);
        return all;
    };
    me->AddDailyQuest(DailyQuestGiver::questList.FindQuest("plant"), 0);
    OpenJournal(true);
    const std::string daily =
        "\nGreen thumb | Seeds to plant: 20 | 0 / 20 | 25 | 1 | Vantora Station\nA new quest waits at Vantora Station "
        "| "
        "Go there\nA new quest waits at Vantora Station | Go there";
    const std::string story =
        "\nThe butterfly collection, part I | Bring Zebra Longtail Butterfly. It flies by day. Rare. | 0 / 1 | 11 | 1 "
        "| "
        "Vantora Station";
    EXPECT_EQ(list(), daily);
    me->clanId = 5, me->clanMemberRank = ClanMemberRank::Member;
    Settings::Device().SetInt(ConfigData::clanQuestBotExistsKey, 1);
    me->AddClanQuestPersonal(ClanQuestPersonalGiver::questList.FindQuest("4"), 2);
    me->StartQuest("Butterfly", 5);
    me->StartQuestNextPhase("Butterfly");
    EXPECT_EQ(list(), daily +
                          "\nA quest is waiting | Clan world\nA quest is waiting | Clan world\nGreen thumb | Seeds to "
                          "plant: 40 | 0 / 40 | 50 | 500 | Clan world" +
                          story)
        << "while it is open";
    Happened();
    EXPECT_EQ(Press("List/Row 4/Button"), "sends CMDR CD=5") << "where is the clan's world?";
    Back();
    OpenJournal(true);
    EXPECT_EQ(Hear(Message("CMDR").Add(NetStrings::WorldNameKey, "OWLS")), "") << "that was asked before it was closed";
    me->clanId = 0;
    EXPECT_EQ(list(), daily + story) << "the player has left the clan";
    Settings::Device().SetInt(ConfigData::clanQuestBotExistsKey, 0);
}

TEST_F(Journal, TheBoardShowsDailyQuestsUnlessItIsTheClans) {
    me->clanId = 5;
    me->AddClanQuestPersonal(ClanQuestPersonalGiver::questList.FindQuest("4"), 1);
    DailyGuestGiverUI::SetupForClanQuestsPersonal();
    Happened();
    EXPECT_EQ(Show(Screen::DailyGuestGiverUI), "opens DailyGuestGiverUI: Clan quests");
    EXPECT_EQ(SaysAll("Slots"),
              "A quest is waiting | Select | Green thumb | Seeds to plant: 40 | 0 / 40 | Reward: | 50 | 500 | Details "
              "| A quest is waiting | Select");
    EXPECT_EQ(Press("Slots/Slot 1/Button"), "sends ScQp");
    Press("Slots/Slot 2/Discard");
    EXPECT_EQ(Yes(), "sends DcQp QuestIDKey=1, back to DailyGuestGiverUI");
    Back();
    EXPECT_EQ(Show(Screen::DailyGuestGiverUI), "opens DailyGuestGiverUI: Daily quests");
    me->dailyQuests[2].nextTimeSlotIsAvailable = BrindleTime::Get().AddSeconds(100);
    for (const char* says : {"Next quest in | 39 sec", "A quest is waiting | Select"}) {
        BrindleTime::SetTimeOffset(BrindleTime::Get().AddSeconds(60), 0, 0);
        Run(0.2f);
        EXPECT_EQ(SaysAll("Slots/Slot 3"), says);
    }
    Back();
    // The robot's introduction leads to its own board, and is given once.
    for (const bool isFirst : {true, false}) {
        if (isFirst) DailyQuestNPCUI::specialFirstTimeInfo = true;
        DailyQuestNPCUI::SetTargetQuest(isFirst ? nullptr : me->clanQuestsPersonal[1].currentQuest,
                                        RepeatingQuestsType::ClanQuestPersonal);
        Show(Screen::DailyQuestNPCUI);
        for (int i = 0; i < 5 && Top() == Screen::DailyQuestNPCUI; i++) Yes();
        EXPECT_EQ(Says("HeaderText"), isFirst ? "Clan quests" : "-");
        CloseAll();
    }
}

TEST_F(Journal, AStoryTakesWhatItAsksForEvenIfWorn) {
    const struct {
        const char* id;
        BlockType wanted;
        int left;  // how many remain
    } cases[] = {{"Summer", CollectableQuestSummer, 1},
                 {"SuperHero", ShirtSuperHeroRed, 1},
                 {"Butterfly", ButterflyDayZebraLongtail, 0},
                 {"SuperHero", PantsSuperHeroRed, 0}};
    for (const auto& [id, wanted, left] : cases) {
        SCOPED_TRACE(NameOf(wanted));
        const InventoryKey item(wanted);
        const QuestGiver* giver = QuestGiverUI::questGiver = QuestGivers::GetQuestGiver(id);
        if (!me->IsQuestStarted(id)) {
            me->StartQuest(id, giver->GetQuestlineLength());
            me->StartQuestNextPhase(id);
        }
        const int phase = me->GetCurrentQuestPhase(id);
        Give(wanted, giver->GetPhaseInfo(phase)->completeRequirements[0].amount + left);
        const bool isWearable = item.itemType == InventoryItemType::WearableItem;
        if (isWearable) controller->player->ChangeWearableOrWeapon(wanted, false);
        Hear(Message("CQp").Add(NetStrings::QuestPhaseKey, phase));
        EXPECT_EQ(me->GetCount(item), left);
        EXPECT_EQ(std::ranges::count(me->hotSpotsBlockTypes, wanted) > 0, isWearable && left > 0) << "is it worn?";
        Yes();
    }
}
