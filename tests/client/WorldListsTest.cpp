// The menu's other pages.
#include <gmock/gmock.h>

#include "client/session/SceneLoader.h"
#include "client/ui/mainmenu/AccountInfoLabel.h"
#include "client/ui/mainmenu/GiftButtons.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/mainmenu/MainMenuWorlds.h"
#include "client/ui/mainmenu/News.h"
#include "client/ui/mainmenu/PlanetStrip.h"
#include "client/ui/mainmenu/SocialVideos.h"
#include "client/ui/widgets/MainMenuBackgroundClouds.h"
#include "engine/Engine.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InputField.h"
#include "features/events/EventNews.h"
#include "features/rewards/DailyBonusReel.h"
#include "model/bson/SimpleBSON.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/OutgoingMessages.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/Hear.h"
#include "tests/engine/Allocations.h"
#include "tests/support/Sent.h"

namespace {
class MenuPages : public testing::Test {
protected:
    MenuPages() {
        OutgoingMessages::Open();
        player->tutorialState = TutorialState::TutorialCompleted;
        StaticPlayer::SetPlayerData(player);
        MainMenuLogic::mainMenuVisitTimesThisSession = 0;
        Scenes::Load(SceneLoader::mainMenuSceneName);
        Settle();
    }
    ~MenuPages() override {
        Scenes::EndAll();
        StaticPlayer::SetPlayerData(nullptr);
        OutgoingMessages::ClearMessages();
        OutgoingMessages::Open(false);
    }
    static void Settle(float seconds = 1.5f) {
        for (float time = 0; time < seconds; time += 0.05f) Engine::RunFrame(0.05f);
    }
    static Node& Open(Screen page) {
        MainMenuLogic::GetInstance()->ChangeToMenu(page);
        Settle();
        return *MainMenuLogic::GetInstance()->GetMenu(page)->node;
    }
    static void Hear(const std::string& id, BSONObject message) {
        message.Set("ID", id);
        ::Hear(message);
    }

    std::shared_ptr<PlayerData> player = std::make_shared<PlayerData>();
};

BSONObject Best(std::initializer_list<const char*> names) {
    BSONObject answer;
    answer.Set("Count", std::int32_t(names.size()));
    int i = 0;
    for (const char* name : names) {
        BSONObject world;
        world.Set("WorldName", name);
        world.Set("WorldOfTheWeekDate", DateTime::FromDate(2024, 12, 30));
        answer.Set("W" + std::to_string(i++), world);
    }
    return answer;
}
std::string Shown(Node& page) {
    std::string all;
    for (const Label* label : page.GetComponentsInChildren<Label>()) all += label->Text() + "\n";
    return all;
}
}  // namespace

TEST_F(MenuPages, PlanetsFitInTheWindowUntilThereAreTen) {
    Node& page = Open(Screen::MainMenuWorldsSubMenuActiveWorlds);
    auto* strip = page.GetComponentInChildren<PlanetStrip>();
    auto* view = strip->GetComponent<ScrollView>();
    const float window = view->node->rectangle->Width();
    for (const int count : {0, 1, 9, 10, 100}) {
        std::vector<PlanetWorld> worlds(std::size_t(count), {"WORLD", 5});
        worlds.push_back({"", 3});  // without a name: no planet, and no gap
        strip->Show(worlds);
        EXPECT_EQ(strip->Count(), count);
        EXPECT_EQ(view->horizontal, count >= 10);
        const float width = view->content->Width();
        EXPECT_EQ(width, count < 10 ? window : std::max(window, 380 + 200 * float(count)));
    }
    EXPECT_EQ(PlanetStrip::ScaleAt(500, 1000), 1);
    EXPECT_EQ(PlanetStrip::ScaleAt(0, 1000), 0.5f);
    EXPECT_EQ(PlanetStrip::ScaleAt(950, 1000), 0.75f);
}

TEST_F(MenuPages, TheBackButtonCoversNoName) {
    Node& page = Open(Screen::MainMenuWorldsSubMenuActiveWorlds);
    page.GetComponentInChildren<PlanetStrip>()->Show(std::vector<PlanetWorld>(12, {"ALLFIFTEENSIGNS", 50}));
    Settle();
    const Rect wayBack = Scenes::FindByName("MainMenu/BackButton")->rectangle->OnScreen();
    for (const Label* label : page.GetComponentsInChildren<Label>())
        EXPECT_FALSE(label->GetRectangle()->OnScreen().Overlaps(wayBack)) << label->Text();
}

// Players who were sent out of a world are told here, and can say what was wrong there.
TEST_F(MenuPages, PlayersWhoWereSentAwayCanReportTheWorld) {
    MainMenuLogic& menu = *MainMenuLogic::GetInstance();
    const auto popup = [&](Screen screen) { return menu.GetMenu(screen); };
    const auto press = [&](Screen screen, const char* piece) {
        popup(screen)->FindComponent<Button>(piece)->clicked.Call();
        Settle();
    };
    menu.HidePopup(Screen::TermsPopupUI);  // the terms are accepted
    Settle();
    constexpr Screen notice = Screen::KickedFromWorldPopupUI, report = Screen::MainMenuReportPopupUI;
    for (const char* world : {"MEADOW", "", "HARBOUR"}) {
        menu.ShowKickedFromWorldPopup("Out", world);
        Settle();
        EXPECT_EQ(popup(notice)->FindGameObject("Report")->IsActive(), *world != 0);
        if (!*world) {
            press(notice, "PositiveButton");
            continue;
        }
        press(notice, "Report");
        EXPECT_EQ(popup(report)->FindComponent<Label>("Name/Text")->Text(), world);
        auto* field = popup(report)->FindComponent<InputField>("Message");
        auto* send = popup(report)->FindComponent<Button>("PositiveButton");
        EXPECT_EQ(field->Text(), "");
        EXPECT_FALSE(send->interactable);
        field->SetText("dark");
        EXPECT_TRUE(send->interactable);
        press(report, "PositiveButton");
        OutgoingMessages::ClearMessages();
        press(Screen::BluePopupUI, "PositiveButton");
        EXPECT_THAT(Sent(), testing::HasSubstr(world));
        press(Screen::BluePopupUI, "ActionButton");
    }
}

TEST_F(MenuPages, AHundredFavouritesScrollWithinTheFramesBudget) {
    Node& page = Open(Screen::MainMenuWorldsSubMenuMyWorlds);
    auto* strip = page.GetComponentInChildren<PlanetStrip>();
    constexpr int frames = 100;
    const auto allocationsWhileScrolling = [&](int planets) {
        strip->Show(std::vector<PlanetWorld>(std::size_t(planets), {"WORLD", 12}));
        Settle(2);
        Renderer::TakeCounters();
        const int before = AllocationsSoFar();
        for (int i = 0; i < frames; i++) {
            strip->GetComponent<ScrollView>()->SetNormalizedPosition({float(i) / frames, 1});
            Engine::RunFrame(1.0f / 60);
        }
        return AllocationsSoFar() - before;
    };
    const int withoutPlanets = allocationsWhileScrolling(0);
    EXPECT_LE(allocationsWhileScrolling(100), withoutPlanets + 10);
    EXPECT_LE(Renderer::TakeCounters().drawCalls / frames, 60);
}

TEST_F(MenuPages, ALateAnswerFillsNoOtherList) {
    Node& page = Open(Screen::MainMenuWorldsSubMenuWorldOfTheWeek);
    Hear("GTL", Best({"LATE"}));  // asked for on the last visit
    EXPECT_THAT(Shown(page), testing::Not(testing::HasSubstr("LATE")));
    Hear("GWotW", Best({"FIRST", "SECOND"}));
    Settle(0.2f);
    EXPECT_THAT(Shown(page), testing::AllOf(testing::HasSubstr("FIRST"), testing::HasSubstr("53/2024")));
    Hear("GWotW", Best({"AGAIN"}));
    EXPECT_THAT(Shown(page), testing::Not(testing::HasSubstr("AGAIN")));
}

TEST_F(MenuPages, ANewWindowSizeKeepsTheChosenList) {
    constexpr Screen screen = Screen::MainMenuWorldsSubMenuWorldOfTheWeek;
    Node* page = &Open(screen);
    Hear("GWotW", Best({"FIRST"}));
    const auto press = [&](const char* piece) {
        BaseMenuUI::FindComponent<Button>(page, piece)->clicked.Call();
        Settle(0.2f);
    };
    press("Tabs/Monthly Top Rated");
    Hear("GTL", Best({"SECOND"}));
    press("FilterWindow/Tags/Window/Content/Tag 3");
    Hear("GTL", Best({"THIRD"}));
    Sent();
    Scenes::FindByName("MainMenuCanvas")->GetComponent<Canvas>()->resized.Call({1600, 900});
    Settle();
    EXPECT_THAT(Sent(), testing::HasSubstr("ID='GTL' GTLT=1 TlTf=3"));
    Open(Screen::MainMenuWorlds);
    Open(screen);
    EXPECT_THAT(Sent(), testing::HasSubstr("ID='GWotW' TlTf=3"));
}

TEST_F(MenuPages, AllLeadBackEvenWithASilentServer) {
    for (const Screen screen :
         {Screen::MainMenuWorldsSubMenuActiveWorlds, Screen::MainMenuWorldsSubMenuRecentlyVisited,
          Screen::MainMenuWorldsSubMenuMyWorlds, Screen::MainMenuWorldsSubMenuWorldOfTheWeek,
          Screen::MainMenuWorldsSubMenuEvents, Screen::MainMenuWorldsSubMenuHelp, Screen::MainMenuNews}) {
        Open(screen);
        EXPECT_EQ(MainMenuLogic::GetInstance()->GetCurrentMenu(), screen) << NameOf(screen);
        MainMenuLogic::GetInstance()->GetMenu(screen)->HardwareBackButtonPressed();
        Settle(2);
        EXPECT_EQ(MainMenuLogic::GetInstance()->GetCurrentMenu(), Screen::MainMenuWorlds) << NameOf(screen);
    }
}

TEST_F(MenuPages, TheAccountStripStaysWhenShownAgain) {
    AccountInfoLabel* strip = AccountInfoLabel::Instance();
    ASSERT_TRUE(strip);
    const auto place = [&] { return strip->node->rectangle->AnchoredPosition(); };
    strip->DoShowAnimation();
    Settle(0.5f);
    EXPECT_EQ(place(), Vector2());
    strip->DoHideAnimation(0.5f);
    strip->DoShowAnimation();
    Settle();
    EXPECT_TRUE(strip->node->IsActive());
    EXPECT_EQ(place(), Vector2());
    strip->DoHideAnimation(0.0f);
    Settle(0.5f);
    EXPECT_FALSE(strip->node->IsActive());
    strip->DoShowAnimation();  // for a second only
    strip->DoHideAnimation(1.0f);
    Settle(0.5f);
    EXPECT_EQ(place(), Vector2());
    Settle();
    EXPECT_FALSE(strip->node->IsActive());
    EXPECT_GT(place().y, 0);
}

TEST_F(MenuPages, CloudsFormAnEndlessBand) {
    Node* band = CreatePiece("Band", Scenes::FindByName("MainMenuCanvas"));
    band->SetLocalScale({0.5f, 1});
    for (int i = 0; i < 4; i++)
        CreatePiece("Clouds" + std::to_string(i + 1), band, {400, 100})->SetLocalPosition({float(i) * 400 - 1185, 7});
    band->AddComponent<MainMenuBackgroundClouds>()->speed = 100;
    Settle(0.08f);
    EXPECT_LT(band->Child(0)->LocalPosition().x, -1185);
    Settle(0.1f);  // the first one has passed -1200, where it moves behind the last
    EXPECT_NEAR(band->Child(0)->LocalPosition().x - band->Child(3)->LocalPosition().x, 400, 0.1f);
    EXPECT_EQ(band->Child(0)->LocalPosition().y, 7);
}

TEST_F(MenuPages, AGiftsButtonIsDisabledUntilTheServerReplies) {
    player->nextWelcomeGiftClaimTime = BrindleTime::Get();
    auto* page = MainMenuLogic::GetInstance()->GetUIElementOfType<MainMenuWorlds>();
    page->SetupWelcomeGift();
    Settle(0.1f);
    auto* gift = page->node->GetComponentInChildren<WelcomeGiftButton>()->GetComponent<Button>();
    EXPECT_TRUE(gift->interactable);
    gift->clicked.Call();
    Settle(0.1f);
    EXPECT_FALSE(gift->interactable);
    Hear("RqWG", {});
    Settle(0.1f);
    EXPECT_TRUE(gift->interactable);
}

TEST_F(MenuPages, APrizeCountsEvenWithoutTheWheel) {
    const DateTime midnight = BrindleTime::Get().Date().AddDays(1);
    const int gems = player->gems;
    BSONObject answer;
    answer.Set("RB", std::int32_t(DailyBonusRollId::RegularGems1));
    Hear("RDB", answer);
    EXPECT_EQ(player->gems, gems + RollDailyBonus::GetRewardAmount(DailyBonusRollId::RegularGems1));
    EXPECT_EQ(player->nextNormalDailyBonusClaimTime, midnight);
    Hear("RDB", BSONObject());  // refused
    EXPECT_EQ(player->gems, gems + RollDailyBonus::GetRewardAmount(DailyBonusRollId::RegularGems1));
}

TEST(DailyBonusReel, GoesOnFromWhereItWasAndSlowsDown) {
    const auto run = DailyBonusReel::StoppingRun(5, 5);  // the fourth was lit last, the middle one wins
    ASSERT_EQ(run.size(), 37);
    int expected = 5;
    float seconds = 0;
    for (const DailyBonusReel::Step& step : run) {
        EXPECT_EQ(step.slot, expected);
        expected = expected % 9 + 1;
        seconds += step.wait;
    }
    EXPECT_NEAR(seconds, 4.35f, 0.01f);
    EXPECT_EQ(DailyBonusReel::StoppingRun(9, 1).size(), 29);
    for (int slot = 1; slot <= 9; slot++)
        for (const bool isForVIPs : {false, true})
            EXPECT_EQ(DailyBonusReel::SlotOf(DailyBonusReel::RewardAt(slot, isForVIPs)), slot);
}

TEST(EventNews, AreNewUntilSeenAndEndWithTheirEvent) {
    using enum WorldRandomEventType;
    const DateTime now = BrindleTime::Get();
    StaticPlayer::currentWorldRandomEvents = {Summer, GoneFishing, RiftEvent};
    StaticPlayer::currentWorldRandomEventEndTimes = {now.AddDays(-1), DateTime::MinValue(), now.AddDays(1)};
    std::vector<ListedEvent> running = EventNews::ListedEvents();
    std::erase_if(running, [](const ListedEvent& each) { return each.isComing || each.event == None; });
    ASSERT_EQ(running.size(), 1);  // one is over, and one can only be found in worlds
    EXPECT_EQ(running[0].event, GoneFishing);

    EXPECT_FALSE(EventNews::HasSeen(running[0]));
    EventNews::MarkAsSeen(running[0]);
    EXPECT_TRUE(EventNews::HasSeen(running[0]));
    StaticPlayer::currentWorldRandomEvents.clear();
    StaticPlayer::currentWorldRandomEventEndTimes.clear();
    EventNews::ForgetOccasionsThatAreOver();
    EXPECT_FALSE(EventNews::HasSeen(running[0]));  // the next one is news again
}

TEST(XmasCalendar, KnowsItsDay) {
    const DateTime start = DateTime::FromDate(2026, 12, 1, 12), end = start.AddDays(25);
    const auto day = [&](double days) { return XmasCalendarButton::DayAt(start.AddDays(days), start, end); };
    EXPECT_EQ(day(-0.01).day, 0);
    EXPECT_EQ(day(1.25).day, 2);
    EXPECT_EQ(day(1.25).opens, start.AddDays(1));
    EXPECT_EQ(day(24.9).day, 25);
    EXPECT_EQ(day(24.9).next, end);
    EXPECT_FALSE(day(24.9).isOver);
    EXPECT_TRUE(day(25).isOver);
}

TEST(News, SkipUnreadableEntries) {
    const auto read = [](const std::string& items) { return News::Read("<items>" + items + "</items>"); };
    const auto news = read(
        "<item><title>A &amp; B</title><column>2</column><size>x</size></item><item><title>Nowhere</title></item>"
        "<item><title>Far away</title><column>2000000000</column></item><!-- nothing -->"
        "<item><title>C</title><column>1</column></item>");
    ASSERT_EQ(news.size(), 2);
    EXPECT_EQ(news[0]["title"], "A & B");
    EXPECT_EQ(news[0].Number("size"), 0);
    EXPECT_FALSE(news[0].Has("linkUrl"));
    EXPECT_TRUE(News::Read("<html>404").empty());
    EXPECT_EQ(News::FileFor(3), "news_SE.xml");
    EXPECT_EQ(News::FileFor(77), "news_EN.xml");
}

TEST(SocialVideos, OnlyValidIdsBecomeAddresses) {
    const auto video = [](const std::string& id) {
        return R"({"snippet": {"resourceId": {"videoId": ")" + id + "\"}}}";
    };
    EXPECT_THAT(
        SocialVideos::ReadPlaylist("{\"items\": [" + video("aB-_9") + ", {}, 7, " + video("../x?") + "]}").value(),
        testing::ElementsAre("aB-_9"));
    for (const char* answer : {"", "[]", "{}", R"({"error": {"message": "no key"}, "items": []})"})
        EXPECT_FALSE(SocialVideos::ReadPlaylist(answer)) << answer;
}
