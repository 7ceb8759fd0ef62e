// What staff can choose, and for whom, while players come and go.
#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/inventory/ItemAction.h"
#include "client/ui/items/PlacedItemUI.h"
#include "client/view/BrindleCamera.h"
#include "engine/draw/Camera.h"
#include "features/chat/Chat.h"
#include "features/moderation/Moderation.h"
#include "features/moderation/StaffTools.h"
#include "model/config/text/TextManager.h"
#include "model/data/PlayerHistory.h"
#include "model/data/PlayerReport.h"
#include "model/items/Locks.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/Played.h"

namespace {
class StaffTools : public Played {
protected:
    StaffTools() { me->playerAdminStatus = AdminStatus::Admin; }
    ~StaffTools() override { NetworkClient::currentWorld.clear(); }

    static const Node* Open(Screen screen) {
        ControllerHelper::rootUI->Open(screen);
        Run(0.6f);
        return ControllerHelper::rootUI->GetMenufromCache(screen)->node;
    }
};
}  // namespace

TEST_F(StaffTools, OnlyVisitorsWhoAreStillThereAreKicked) {
    for (const char* id : {"ann", "ben", "cid", "dan"}) Arrive(id);
    Arrive("mod", 3, AdminStatus::Moderator);
    const Node* list = Open(Screen::AdminToolsKickPlayerUI);
    const Node* all = list->Find("All");
    Tap(all);
    Tap(list->Find("Halves/People/Window/Content/Row 2/Tap"));  // not ben
    Hear(Message("PL").Add("U", "cid"));
    Arrive("eve");
    Run(3.5f);
    EXPECT_EQ(Press("PositiveButton"), "sends KPl U=ann, sends KPl U=dan, closes");

    // The choice is forgotten, and nobody is chosen any more once the only chosen player has left.
    Show(Screen::AdminToolsKickPlayerUI);
    EXPECT_FALSE(IsAwake("PositiveButton"));
    Press("Halves/People/Row 1/Tap");
    EXPECT_TRUE(IsAwake("PositiveButton"));
    Hear(Message("PL").Add("U", "ann"));
    Run(3.5f);
    EXPECT_FALSE(IsAwake("PositiveButton"));
    Press("All"), Press("All");
    EXPECT_FALSE(IsAwake("PositiveButton")) << "all, then none";
}

TEST_F(StaffTools, TwoHundredReportsAreReadAsWritten) {
    std::string text;
    const std::string odd = "give <b>me</b> <3 ; all ~ <sprite=\"emj\" name=\"1f600\">" + std::string(400, 'x');
    for (int i = 0; i < 200; i++)
        text += PlayerReport{.place = "TEST", .reason = "Gambling", .message = odd, .targetName = std::to_string(i)}
                    .Written();
    const Node* list = Open(Screen::AdminToolsReportsDisplaySystemUI);
    Hear(Message("QueryReportsByAdmin").Add(NetStrings::QueryReportResult, text));
    const Node* newest = list->Find("Halves/Reports/Window/Content/Row 1");
    EXPECT_EQ(newest->Find("Name")->GetComponent<Label>()->Text(), "199");
    EXPECT_EQ(newest->Find("Message")->GetComponent<Label>()->Text(), "give me <3 all 😀" + std::string(28, 'x') + "…");
    EXPECT_TRUE(list->Find("Halves/Reports/Window/Content/Row 200"));
}

TEST_F(StaffTools, CancellingAQuestionKeepsTheChoice) {
    for (const char* id : {"ann", "ben"}) Arrive(id);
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

TEST_F(StaffTools, AWarningGoesToAllChosenPlayers) {
    for (const char* id : {"ann", "ben", "cid"}) Arrive(id);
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
              "sends WarnPlayer U=ann ReasonForWarning=Offensive language, sends WarnPlayer U=ben "
              "ReasonForWarning=Offensive language, closes");
}

TEST_F(StaffTools, DetailsAreShownNextToTheChosenPlayer) {
    for (const char* id : {"ann", "ben"}) Arrive(id);
    Show(Screen::AdminToolsKickPlayerUI);
    EXPECT_EQ(Press("Halves/People/Row 1/Tap"), "sends QPi U=ann");
    const auto facts = [](const char* age) {
        return std::vector<std::string>{"", "", "", age, "", "", "VIP", "500", "1", "2", "3", "4"};
    };
    const auto answer = [&](const char* who, const char* age) {
        Message message("QPi");
        message.Add("TuID", who).Add(NetStrings::QueryResult, facts(age));
        std::vector<std::string> bans;
        const DateTime now = BrindleTime::Get();
        Penalty{now.AddDays(-2), "Spam", "ann"}.AddTo(bans, Penalty::Ban);
        Penalty{now.AddDays(-1), "Fraud", "cid"}.AddTo(bans, Penalty::Ban);
        message.Add(NetStrings::QueryResult1, bans);
        for (const char* list : {NetStrings::QueryResult2, NetStrings::QueryResult3, NetStrings::QueryResult4})
            message.Add(list, std::vector<std::string>());
        Hear(message);
        return SaysAll("Halves/Details");
    };
    Press("Halves/People/Row 2/Tap");
    EXPECT_EQ(answer("ann", "3 days"), "ben | ...") << "Ben has been tapped since";
    EXPECT_EQ(answer("ben", "4 days"), "ben | Playing for 4 days | Gems: 500, VIP | Bans | 1 | Warnings | 2");
    const char* const bans = "Bans: ben | Close | Spam | 2 days ago | By: ann | Fraud | 1 day ago | By: cid";
    const std::pair<const char*, const char*> lists[] = {
        {"BANS_RECEIVED", bans}, {"WARNINGS_RECEIVED", "Warnings: ben | Close | Nothing yet"}, {"BANS_RECEIVED", bans}};
    for (const auto& [list, says] : lists) {
        Press(fmt::format("Halves/Details/{}/Value", list));
        EXPECT_EQ(SaysAll(), says);
        Back();
    }
    Back();
    Back();
    Show(Screen::AdminToolsKickPlayerUI);
    EXPECT_EQ(Press("Halves/People/Row 2/Tap"), "sends QPi U=ben") << "requested again";
    for (const bool areReceived : {false, true}) {
        ShowPenalties("Bans", {{{}, "Spam", "ann"}}, areReceived);
        Happened();
        EXPECT_THAT(SaysAll(), testing::HasSubstr(areReceived ? "By: ann" : "To: ann"));
        Back();
    }
}

// The owner of the lock can send guests away, but not players with rights.
TEST_F(StaffTools, TheOwnerOfALockKicksAndBans) {
    me->playerAdminStatus = AdminStatus::None;
    OwnTheWorld();
    world->lockWorldDataHelper->playersWhoHaveAccessToLock = {"ann;ANN"};
    for (const char* id : {"ann", "ben", "cid", "dan"}) Arrive(id);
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
    EXPECT_EQ(Yes(), "closes") << "the choice is forgotten";
    open();
    Press("All");
    Press(row(3));
    Press("Tabs/Ban");
    Press(row(4));
    EXPECT_EQ(Yes(), "sends BPl U=cid, sends KPl U=cid, sends KPl U=dan, closes");
    open();
    Press("Tabs/Ban");
    Press("All");
    Arrive("eve");
    Run(3.5f);
    Press("All");
    EXPECT_EQ(Yes(), "sends KPl U=ben, sends KPl U=cid, sends KPl U=dan, sends KPl U=eve, closes")
        << "without the ban they are still kicked";
    open();
    EXPECT_EQ(Yes(), "closes") << "even after that";
    world->lockWorldDataHelper->playersWhoHaveMinorAccessToLock = {"cid;CID"};
    open();
    Press("Tabs/Ban");
    for (int i = 0; i < 2; i++) Press(row(4));  // ben, who is below cid now
    Press(row(3));
    EXPECT_EQ(Yes(), "sends KPl U=ben, closes") << "once banned and once not";
    open();
    Press("All");
    Press(row(5));  // not dan
    Run(3.5f);      // the list is updated
    EXPECT_EQ(Yes(), "sends KPl U=ben, sends KPl U=eve, closes");
}

TEST_F(StaffTools, AllOwnersAreBannedTogether) {
    Show(Screen::AdminToolsUI);
    EXPECT_EQ(Press("Ban this world's owners"), "opens BluePopupUI: Ban this world's owners") << "there are none";
    Yes();
    OwnTheWorld();
    world->lockWorldDataHelper->playerWhoOwnsLockId = "owner";
    world->lockWorldDataHelper->playersWhoHaveAccessToLock = {"ann;ANN", "away;AWAY", "me;ME"};
    const Vector2i small = here + Vector2i{4, 4};
    world->SetBlock(BlockType::None, small);
    world->SetBlock(BlockType::LockSmall, small, LayerType::Block, {"sam", "SAM"});
    As<LockData>(world->GetWorldItemData(small))->playersWhoHaveMinorAccessToLock = {"ann;ANN", "ben;BEN"};
    for (const char* id : {"ann", "ben"}) Arrive(id);
    Happened();
    Press("Ban this world's owners");
    Press("Reasons/Row 1");
    EXPECT_EQ(Yes(), "opens SliderUIForBanDuration: Ban time");
    std::string bans;
    for (const char* id : {"owner", "sam", "ann", "ben"})
        bans += fmt::format(
            "sends BanPlayerFromGame U={} BanFromGameReasonValue=Scamming "
            "BanFromGameDurationValue=86400, ",
            id);
    EXPECT_EQ(Yes(), bans + "closes");
}

TEST_F(StaffTools, AReportCanBeResolvedOrFollowed) {
    const auto hear = [&](const std::string& resolution) {
        const PlayerReport report{.place = "MEADOW",
                                  .reason = "Gambling",
                                  .message = "dice",
                                  .reporterId = "ann",
                                  .reporterName = "Ann",
                                  .time = "77",
                                  .day = "3",
                                  .resolution = resolution,
                                  .targetId = "ben",
                                  .targetName = "Ben"};
        return Hear(Message("QueryReportsByAdmin").Add(NetStrings::QueryReportResult, report.Written()));
    };
    Happened();
    EXPECT_EQ(
        Show(Screen::AdminToolsReportsDisplaySystemUI),
        "sends QueryReportsByAdmin QueryReportsByAdminTimeValue=5, opens AdminToolsReportsDisplaySystemUI: Reports");
    Hear(Message("QueryReportsByAdmin")
             .Add(NetStrings::QueryReportResult, PlayerReport{.place = "#none", .reason = "World"}.Written()));
    Press("Halves/Reports/Row 1");
    EXPECT_FALSE(IsAwake("Ways/Target") || IsAwake("Ways/Place")) << "about nobody, from nowhere";
    No();
    hear("");
    EXPECT_EQ(SaysAll("Halves/Reports"), "Ben | Gambling | dice");
    Press("Halves/Reports/Row 1");
    EXPECT_EQ(SaysAll("Facts"),
              "About | Ben | What was said | dice | From | Ann | Where | MEADOW | Dealt with | Not yet");
    EXPECT_EQ(Press("Ways/Target"), "sends QueryPlayerLocationByAdmin TuID=ben");
    const auto isAt = [](const char* place) {
        return Message("QueryPlayerLocationByAdmin").Add(NetStrings::QueryLocationResult, place);
    };
    EXPECT_EQ(Hear(isAt("#none")), "notes: This player isn't here now");
    EXPECT_EQ(Hear(isAt("#menu")), "notes: This player is in the menus");
    Run(3);
    EXPECT_EQ(Hear(isAt("#shop")), "notes: This player is in the menus");
    EXPECT_EQ(Yes(),
              "sends MarkReportAsResolvedByAdmin MarkReportAsResolvedByAdminTimestampValue=77 "
              "MarkReportAsResolvedByAdminFormattedDayValue=3, sends QueryReportsByAdmin "
              "QueryReportsByAdminTimeValue=5, back to AdminToolsReportsDisplaySystemUI");
    EXPECT_EQ(Press("Halves/Reasons/REASON_GAMBLING/Value"),
              "sends QueryReportsByAdmin QueryReportsByAdminTimeValue=5 QueryReportsByAdminReasonsValue=Gambling;");
    Press("Time");
    Press("Hours");
    EXPECT_EQ(Yes(),
              "sends QueryReportsByAdmin QueryReportsByAdminTimeValue=300 QueryReportsByAdminReasonsValue=Gambling;, "
              "back to AdminToolsReportsDisplaySystemUI");
    hear("mod*today");
    Press("Halves/Reports/Row 1");
    EXPECT_FALSE(IsAwake("PositiveButton")) << "it is resolved already";
    EXPECT_EQ(Press("Ways/Place"), "sends TTjW W=MEADOW, closes, waits");
    LoadingScreenController::HideLoading();
    ControllerHelper::networkClient->ClearTryToJoinActions();
    NetworkClient::currentWorld = "MEADOW";
    Happened();
    EXPECT_EQ(Show(Screen::AdminToolsReportsDisplaySystemUI), "opens AdminToolsReportsDisplaySystemUI: Reports");
    EXPECT_EQ(SaysAll("Halves/Reports"), "Ben | Gambling | dice") << "the report came along";
    Press("Halves/Reports/Row 1");
    EXPECT_EQ(Press("Ways/Place"), "notes: That's in this very world");
    No();
    Back();
    Back();
    EXPECT_EQ(Show(Screen::AdminToolsReportsDisplaySystemUI),
              "sends QueryReportsByAdmin QueryReportsByAdminTimeValue=300, opens AdminToolsReportsDisplaySystemUI: "
              "Reports")
        << "once, and without the filter";
}

TEST_F(StaffTools, EachModeIsSwitchedOnAndOff) {
    me->SetAdminWantsToGoNoobMode(false);
    Show(Screen::AdminToolsUI);
    const auto press = [](const char* mode) { return fmt::format("Halves/Modes/{}/Value", mode); };
    const struct {
        const char *mode, *on, *off;
    } cases[] = {
        {"STAFF_INVISIBLE",
         "SetAdminWantsToGoGhostMode SetAdminWantsToGoGhostModeValue=true, adminGhostModeKey false > true",
         "SetAdminWantsToGoGhostMode, adminGhostModeKey true > false"},
        {"STAFF_DOORS", "SetGoThroughDoorsByAdmin SetGoThroughDoorsByAdminValue=true", "SetGoThroughDoorsByAdmin"},
        {"STAFF_IGNORE_PORTALS", "SetAdminWantsToIgnorePortals SetAdminWantsToIgnorePortals=true, aIP false > true",
         "SetAdminWantsToIgnorePortals, aIP true > false"},
        {"STAFF_NOOB", "SetAdminWantsToGoNoobMode SetAdminWantsToGoNoobModeValue=true, adminNoobModeKey false > true",
         "SetAdminWantsToGoNoobMode, adminNoobModeKey true > false"}};
    for (const auto& [mode, on, off] : cases) {
        EXPECT_EQ(Press(press(mode)), std::string("sends ") + on);
        EXPECT_EQ(Press(press(mode)), std::string("sends ") + off);
    }
    // The server says whether the world is closed, first on arrival.
    Hear(Message("UnlockWorld").Add("S", true));
    EXPECT_EQ(Press(press("STAFF_LOCK_WORLD")), "sends LockWorld");
    Hear(Message("LockWorld").Add("S", false));
    EXPECT_EQ(Press(press("STAFF_LOCK_WORLD")), "sends LockWorld") << "it was refused";
    Hear(Message("LockWorld").Add("S", true));
    EXPECT_EQ(Press(press("STAFF_LOCK_WORLD")), "sends UnlockWorld");
    Hear(Message("UnlockWorld").Add("S", true));
    EXPECT_EQ(Press(press("STAFF_LOCK_WORLD")), "sends LockWorld");
    Back();

    me->playerAdminStatus = AdminStatus::Moderator;
    Happened();
    Show(Screen::AdminToolsUI);
    EXPECT_EQ(Press(press("STAFF_DOORS")), "sends SetGoThroughDoorsByMod SetGoThroughDoorsByModValue=true");
    EXPECT_EQ(Press(press("STAFF_DOORS")), "") << "it lasts until the moderator leaves the world";
    EXPECT_EQ(Press(press("STAFF_EDIT_WORLD")).substr(0, 11), "there is no") << "that is for admins";
}

TEST_F(StaffTools, UndercoverNeedsANameFirst) {
    Show(Screen::AdminToolsUI);
    EXPECT_EQ(Press("Halves/Modes/STAFF_UNDERCOVER/Value"), "opens SimpleInputUI: Go undercover");
    EXPECT_EQ(No(), "back to AdminToolsUI");
    Press("Halves/Modes/STAFF_UNDERCOVER/Value");
    Type("InputField", "x");
    EXPECT_EQ(Yes(), "") << "that is no name";
    Type("InputField", "Stranger");
    EXPECT_EQ(Yes(),
              "sends SetAdminWantsToGoUndercoverMode SetAdminWantsToGoUndercoverModeValue=true "
              "AdminsNameOnUndercoverModeValue=Stranger, adminUndercoverModeKey false > true, "
              "adminUndercoverModeNameKey - > Stranger, back to AdminToolsUI");
    EXPECT_EQ(Press("Halves/Modes/STAFF_UNDERCOVER/Value"),
              "sends SetAdminWantsToGoUndercoverMode, adminUndercoverModeKey true > false, adminUndercoverModeNameKey "
              "Stranger > -");
}

TEST_F(StaffTools, PlayersReportWhatHappenedOrWasSaid) {
    me->playerAdminStatus = AdminStatus::None;
    Happened();
    Reports::AboutPlayer("ben", "Ben");
    EXPECT_EQ(Happened(), "opens ReportPopupReasonsUI: Why?");
    EXPECT_EQ(Press("Reasons/Row 2"), "opens ReportPopupUI: Report a player");
    EXPECT_FALSE(IsAwake("PositiveButton")) << "nothing is described yet";
    Type("Message", "he took; my hat~");
    EXPECT_EQ(Yes(), "opens BluePopupUI: Are you sure?");
    EXPECT_EQ(No(), "closes");
    Reports::AboutPlayer("ben", "Ben");
    Happened();
    Press("Reasons/Row 2");
    EXPECT_EQ(Says("Message/Text"), "") << "to be written again";
    EXPECT_FALSE(IsAwake("PositiveButton"));
    Type("Message", "my hat");
    Yes();
    EXPECT_EQ(Yes(),
              "sends ChatReport U=me TuID=ben WN=TEST ReportReason=Offensive Language "
              "ReportAdditionalInfo=my hat, closes");
    EXPECT_FALSE(ChatUI::IsMuted("ben"));
    Reports::AboutPlayer("ben", "Ben", "give me your hat", true);
    Happened();
    Press("Reasons/Row 1");
    Press("Mute/Switch");
    Yes();
    EXPECT_THAT(Yes(), testing::HasSubstr("WN=GLOBAL"));
    EXPECT_FALSE(ChatUI::IsMuted("ben"));
    Reports::AboutPlayer("ben", "Ben", "give me your hat");
    Happened();
    Press("Reasons/Row 1");
    EXPECT_EQ(SaysAll(),
              "Report a player | Report | Cancel | The player: | Ben | What was said: | give me your hat | And don't "
              "hear them any more");
    Yes();
    EXPECT_EQ(Yes(),
              "sends ChatReport U=me TuID=ben msg=give me your hat WN=TEST ReportReason=Scamming "
              "ReportAdditionalInfo=Reported from the chat, closes");
    EXPECT_TRUE(ChatUI::IsMuted("ben"));
    Arrive("boss", 3, AdminStatus::Admin);
    Reports::AboutPlayer("boss", "Boss", "behave");
    Happened();
    Press("Reasons/Row 1");
    Yes();
    Yes();
    EXPECT_FALSE(ChatUI::IsMuted("boss")) << "administrators can't be muted";
    // A world is reported from the options menu, which comes back.
    for (const bool isYes : {false, true}) {
        Reports::AboutWorld("TEST");
        Show(Screen::ReportPopupUI);
        Type("Message", "dark");
        Yes();
        EXPECT_EQ(isYes ? Yes() : No(), isYes ? "sends WorldReport WN=TEST ReportAdditionalInfo=dark, opens "
                                                "OptionsMenuUI"
                                              : "opens OptionsMenuUI");
        Back();
    }
}

TEST_F(StaffTools, TeleportToWhereTheyTap) {
    Show(Screen::AdminToolsUI);
    EXPECT_EQ(Press("Look around the world"), "sends AdminTeleportMenuOpen, opens AdminToolsTeleportOverlayUI");
    const auto tap = [&](Vector2i tile) {
        const Vector2 point =
            ControllerHelper::mainCamera->SceneToScreen(WorldController::ConvertPlayerMapPointToWorldPoint(tile));
        Input::PutTouch(0, Input::Phase::Began, point);
        Run(0.05f);
        Input::PutTouch(0, Input::Phase::Ended, point);
        return Happened();
    };
    EXPECT_EQ(tap(here + Vector2i{2, 3}), "sends AdminTeleportedTo 0x=40 0y=30 1x=42 1y=33");
    EXPECT_EQ(tap(here + Vector2i{2, -2}), "notes: You can't go there from here") << "there is no room";
    const auto watched = [] { return ControllerHelper::brindleCamera->targetTransform.Get(); };
    EXPECT_NE(watched(), controller->player->node);
    EXPECT_EQ(Press("Back"), "back to AdminToolsUI");
    EXPECT_EQ(watched(), controller->player->node);
    Back();
    EXPECT_FALSE(ControllerHelper::rootUI->isGamePlayUIHidden);
    controller->player->ResetFunctionalityLocal(here + Vector2i{6, 0}, false);
    Show(Screen::AdminToolsTeleportOverlayUI);
    EXPECT_NEAR(watched()->Position().x, controller->player->node->Position().x, 0.3f) << "the next view begins there";
}

TEST_F(StaffTools, ChosenPlayersAreBannedFromTheWorld) {
    for (const char* id : {"ann", "ben"}) Arrive(id);
    Show(Screen::AdminToolsBanPlayerFromWorldUI);
    Press("All");
    EXPECT_EQ(Yes(), "sends BPl U=ann, sends BPl U=ben, closes");
}

TEST_F(StaffTools, BanTimesAreRecommendedInAFittingUnit) {
    const struct {
        AdminStatus rank;
        const char *reason, *hint;
        int seconds;
    } cases[] = {{AdminStatus::Admin, "REASON_SPAMMING", "1 h", 3600},
                 {AdminStatus::Admin, "REASON_ILLEGALTRADE", "14 d – 30 d", 14 * 86'400},
                 {AdminStatus::Admin, "REASON_HACKING", "365 d", 365 * 86'400},
                 {AdminStatus::Moderator, "REASON_HACKING", "30 d", 30 * 86'400}};
    for (const auto& [rank, reason, hint, seconds] : cases) {
        me->playerAdminStatus = rank;
        StaffActions::BanFromGame("ben", "Ben");
        Happened();
        Press(::Text(reason));
        Yes();
        EXPECT_EQ(Says("Hint"), std::string("Recommended: ") + hint);
        EXPECT_THAT(Yes(), testing::HasSubstr(fmt::format("BanFromGameDurationValue={}", seconds)));
    }
}

TEST_F(StaffTools, TheHammerKeepsItsTime) {
    const auto& all = Entered<ItemAction>::All();
    const InventoryKey hammer(BlockType::WeaponAdminBanHammer);
    const ItemAction& setting =
        **std::ranges::find_if(all, [&](const ItemAction* each) { return each->fits(hammer.blockType); });
    const auto set = [&](std::initializer_list<Key> keys) {
        setting.prepare(hammer);
        Show(setting.screen);
        const std::string shown = SaysAll("Time");
        for (const Key key : keys) HudStage::Press(key);
        Yes();
        return shown;
    };
    EXPECT_EQ(set({Key::Up, Key::Up}), "Hours | Days | Time | 0");
    EXPECT_EQ(BanHammer::seconds, 2 * 3600);
    EXPECT_EQ(set({Key::Down, Key::Down, Key::Down}), "Hours | Days | Time | 2");
    EXPECT_EQ(BanHammer::seconds, 0) << "harmless again";
}

TEST_F(StaffTools, DisguisedStaffAreOrdinaryPlayersToOthers) {
    Arrive("mod", 3, AdminStatus::Moderator);
    auto& record = *const_cast<PlayerData*>(NetworkPlayers::GetNetworkPlayerData("mod"));
    record.clanTag = "OWL", record.clanName = "Owls", record.clanId = 5;
    const auto hear = [&](bool isOn, const char* name) {
        Hear(Message("AdminSetUndercoverMode")
                 .Add("U", "mod")
                 .Add("AdminSetUndercoverModeValue", isOn)
                 .Add("AdminsRealName", name)
                 .Add("AdminsRealNameCountryCode", 0)
                 .Add("AdminOrMod", false)
                 .AddIf(!isOn, NetStrings::clanID, 5)
                 .AddIf(!isOn, NetStrings::clanTag, "OWL"));
        return fmt::format("{} {} {} {}", NetworkPlayers::GetNameWithId("mod", false), record.clanId, record.clanTag,
                           record.IsStaff());
    };
    EXPECT_EQ(hear(true, "Stranger"), "Stranger 0  false");
    EXPECT_EQ(hear(false, "mod"), "mod 5 OWL true");
}
