// What staff choose, and from whom, while players come and go.
#include "client/session/MessageTable.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "model/data/PlayerReport.h"
#include "model/requests/Message.h"
#include "tests/client/HudStage.h"

namespace {
class StaffTools : public HudStage {
protected:
    StaffTools() { me->playerAdminStatus = AdminStatus::Admin; }

    static void Hear(const Message& message) {
        const BSONObject document = message.Document();
        MessageTable::Find(document["ID"].stringValue())->handle(document);
    }
    void Arrives(const std::string& id, AdminStatus rank = AdminStatus::None) const {
        const Vector2 place = controller->player->node->Position().XY();
        std::vector<std::int32_t> worn;
        for (const BlockType type : PlayerData::DefaultLook()) worn.push_back(std::int32_t(type));
        Hear(Message("AnP")
                 .Add("U", id)
                 .Add("UN", id)
                 .Add("x", double(place.x))
                 .Add("y", double(place.y))
                 .Add("spots", worn)
                 .Add("pAS", rank)
                 .Add("Gnd", 0)
                 .Add("Ctry", 0)
                 .Add("IsVIP", false)
                 .Add("SIc", 0));
    }
    static const Node* Open(Screen screen) {
        ControllerHelper::rootUI->Open(screen);
        Run(0.6f);
        return ControllerHelper::rootUI->GetMenufromCache(screen)->node;
    }
};
}  // namespace

TEST_F(StaffTools, OnlyVisitorsWhoAreStillThereAreKicked) {
    Enter();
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
    Enter();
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
    Enter();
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
