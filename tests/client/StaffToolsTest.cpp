// What staff choose, and from whom, while players come and go.
#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/items/PlacedItemUI.h"
#include "model/data/PlayerReport.h"
#include "model/items/Locks.h"
#include "tests/client/Played.h"

namespace {
class StaffTools : public Played {
protected:
    StaffTools() { me->playerAdminStatus = AdminStatus::Admin; }

    static const Node* Open(Screen screen) {
        ControllerHelper::rootUI->Open(screen);
        Run(0.6f);
        return ControllerHelper::rootUI->GetMenufromCache(screen)->node;
    }
};
}  // namespace

TEST_F(StaffTools, OnlyVisitorsWhoAreStillThereAreKicked) {
    for (const char* id : {"ann", "ben", "cid", "dan"}) Arrives(id);
    Arrives("mod", AdminStatus::Moderator);
    const Node* list = Open(Screen::AdminToolsKickPlayerUI);
    const Node* all = list->Find("All");
    Tap(all);
    Tap(list->Find("Halves/People/Window/Content/Row 2/Tap"));  // not ben
    Hear(Message("PL").Add("U", "cid"));
    Arrives("eve");
    Run(3.5f);
    Tap(list->Find("PositiveButton"));
    EXPECT_EQ(Sent(), "m0={ID='KPl' U='ann'} m1={ID='KPl' U='dan'} mc=2");

    // Nothing is left of the choice.
    Open(Screen::AdminToolsKickPlayerUI);
    EXPECT_FALSE(list->Find("PositiveButton")->GetComponent<Button>()->interactable);
}

TEST_F(StaffTools, TwoHundredReportsAreReadAsWritten) {
    std::string text;
    const std::string odd = "give <b>me</b> <3 ; all ~ <sprite=\"emj\" name=\"1f600\">" + std::string(400, 'x');
    for (int i = 0; i < 200; i++)
        text += PlayerReport{.place = "TEST", .reason = "Gambling", .message = odd, .targetName = std::to_string(i)}
                    .Written();
    StaticPlayer::reportToKeep = text;
    const Node* list = Open(Screen::AdminToolsReportsDisplaySystemUI);
    EXPECT_TRUE(StaticPlayer::reportToKeep.empty()) << "the next time the server is asked";
    const Node* newest = list->Find("Halves/Reports/Window/Content/Row 1");
    EXPECT_EQ(newest->Find("Name")->GetComponent<Label>()->Text(), "199");
    EXPECT_EQ(newest->Find("Message")->GetComponent<Label>()->Text(),
              "give me <3  all  😀" + std::string(26, 'x') + "…");
    EXPECT_TRUE(list->Find("Halves/Reports/Window/Content/Row 200"));
}

TEST_F(StaffTools, WhoCancelsAQuestionStillHasHisChoice) {
    for (const char* id : {"ann", "ben"}) Arrives(id);
    const Node* list = Open(Screen::AdminToolsBanPlayerFromGameUI);
    RootUI& screens = *ControllerHelper::rootUI;
    const auto tapIn = [&](Screen screen, const char* path) {
        Tap(screens.GetMenufromCache(screen)->node->Find(path));
        Run(0.6f);
    };
    const auto answer = [&](const char* button) {
        tapIn(Screen::AdminToolsBanPlayerFromGameUI, "PositiveButton");
        const Node* reasons = screens.GetMenufromCache(Screen::AdminToolsReasonForWarningsAndBansUI)->node;
        EXPECT_FALSE(reasons->Find("PositiveButton")->GetComponent<Button>()->interactable)
            << "each has its own reason";
        tapIn(Screen::AdminToolsReasonForWarningsAndBansUI, "Reasons/Window/Content/Row 4");
        tapIn(Screen::AdminToolsReasonForWarningsAndBansUI, "PositiveButton");
        tapIn(Screen::SliderUIForBanDuration, button);
    };
    Tap(list->Find("Halves/People/Window/Content/Row 2/Tap"));
    answer("NegativeButton");
    EXPECT_EQ(screens.GetTopMostMenuItem(), Screen::AdminToolsBanPlayerFromGameUI);
    Sent();
    answer("PositiveButton");
    EXPECT_THAT(Sent(), testing::HasSubstr("{ID='BanPlayerFromGame' U='ben'"));
    EXPECT_EQ(screens.GetTopMostMenuItem(), Screen::GameplayUI);
}

TEST_F(StaffTools, AWarningGoesToAllWhoWereChosen) {
    for (const char* id : {"ann", "ben", "cid"}) Arrives(id);
    Show(Screen::AdminToolsUI);
    EXPECT_EQ(Press("Give a warning"), "opens AdminToolsWarnPlayerUI: Give a warning");
    Press("Halves/People/Row 1/Tap");
    Press("Halves/People/Row 3/Tap");
    Press("Halves/People/Row 3/Tap");
    Press("Halves/People/Row 2/Tap");
    EXPECT_EQ(Yes(), "opens AdminToolsReasonForWarningsAndBansUI: Why this warning?");
    EXPECT_EQ(No(), "back to AdminToolsWarnPlayerUI");
    Yes();
    Press("Reasons/Row 2");
    EXPECT_EQ(Yes(),
              "sends WarnPlayer U='ann' ReasonForWarning='Offensive language', sends WarnPlayer U='ben' "
              "ReasonForWarning='Offensive language', closes");
}

TEST_F(StaffTools, WhatIsKnownOfAPlayerStandsBesideHisName) {
    for (const char* id : {"ann", "ben"}) Arrives(id);
    Show(Screen::AdminToolsKickPlayerUI);
    EXPECT_EQ(Press("Halves/People/Row 1/Tap"), "sends QPi U='ann'");
    const auto facts = [](const char* age) {
        return std::vector<std::string>{"", "", "", age, "", "", "VIP", "500", "1", "2", "3", "4"};
    };
    const auto answer = [&](const char* who, const char* age) {
        Message message("QPi");
        message.Add("TuID", who).Add(NetStrings::QueryResult, facts(age));
        for (const char* list :
             {NetStrings::QueryResult1, NetStrings::QueryResult2, NetStrings::QueryResult3, NetStrings::QueryResult4})
            message.Add(list, std::vector<std::string>());
        Hear(message);
        return SaysAll("Halves/Details");
    };
    Press("Halves/People/Row 2/Tap");
    EXPECT_EQ(answer("ann", "3 days"), "ben | ...") << "Ben was tapped since";
    EXPECT_EQ(answer("ben", "4 days"), "ben | Plays for 4 days | Gems: 500, VIP | Bans | 1 | Warnings | 2");
}

// Whoever holds the lock sends guests away; who has rights there stays.
TEST_F(StaffTools, TheHolderOfALockKicksAndBans) {
    me->playerAdminStatus = AdminStatus::None;
    OwnTheWorld();
    world->lockWorldDataHelper->playersWhoHaveAccessToLock = {"ann;ANN"};
    for (const char* id : {"ann", "ben", "cid", "dan"}) Arrives(id);
    const auto open = [&] {
        PlacedItemUI::Open(Screen::LockBanKickUI, here + Vector2i{-2, 0});
        return Happened();
    };
    const auto row = [](int i) { return fmt::format("People/Row {}/Tap", i); };
    open();
    Press("All");
    Press(row(3));  // not ben
    Press("Tabs/Ban");
    Press(row(4));  // cid
    EXPECT_EQ(No(), "closes");
    open();
    EXPECT_EQ(Yes(), "closes") << "nothing is left of the choice";
    open();
    Press("All");
    Press(row(3));
    Press("Tabs/Ban");
    Press(row(4));
    EXPECT_EQ(Yes(), "sends BPl U='cid', sends KPl U='cid', sends KPl U='dan', closes");
    open();
    Press("Tabs/Ban");
    Press("All");
    Arrives("eve");
    Run(3.5f);
    Press("All");
    EXPECT_EQ(Yes(), "sends KPl U='ben', sends KPl U='cid', sends KPl U='dan', sends KPl U='eve', closes")
        << "without the ban they are still kicked";
}

TEST_F(StaffTools, TheOwnersAreBannedAtOnce) {
    Show(Screen::AdminToolsUI);
    EXPECT_EQ(Press("Ban this world's owners"), "opens BluePopupUI: Ban this world's owners") << "there are none";
    Yes();
    OwnTheWorld();
    world->lockWorldDataHelper->playerWhoOwnsLockId = "owner";
    world->lockWorldDataHelper->playersWhoHaveAccessToLock = {"ann;ANN", "away;AWAY"};
    Arrives("ann");
    Press("Ban this world's owners");
    Press("Reasons/Row 1");
    EXPECT_EQ(Yes(), "opens SliderUIForBanDuration: Ban time");
    EXPECT_EQ(
        Yes(),
        "sends BanPlayerFromGame U='owner' BanFromGameReasonValue='Scamming' BanFromGameDurationValue=86400, sends "
        "BanPlayerFromGame U='ann' BanFromGameReasonValue='Scamming' BanFromGameDurationValue=86400, closes");
}
