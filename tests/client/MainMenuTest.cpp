#include <gmock/gmock.h>
#include <unistd.h>

#include "Folders.h"
#include "base/Log.h"
#include "base/Settings.h"
#include "base/Text.h"
#include "client/account/ui/MainMenuAccountPopup.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/NetworkClient.h"
#include "client/session/SceneLoader.h"
#include "client/ui/framework/Proofreading.h"
#include "client/ui/mainmenu/MainMenuBottomBar.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/mainmenu/MainMenuPersonal.h"
#include "client/ui/mainmenu/MainMenuPoolManager.h"
#include "client/ui/mainmenu/MainMenuWorlds.h"
#include "client/ui/mainmenu/RatingRequest.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/widgets/DropDown.h"
#include "engine/Engine.h"
#include "engine/device/Input.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutFile.h"
#include "features/events/EventNews.h"
#include "features/events/Events.h"
#include "features/shop/Shop.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/Device.h"
#include "model/config/RemoteTuningVariables.h"
#include "model/config/csv/Tables.h"
#include "model/config/text/TextManager.h"
#include "model/data/ItemPacks.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/OutgoingMessages.h"
#include "model/transport/AsynchronousClient.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"
#include "tests/client/Hear.h"

using testing::ElementsAre;
using testing::IsEmpty;
using Badge = MainMenuBottomBar::Badge;

namespace {
BSONObject WorldInfo(const std::string& name, const BSONValue& count) {
    BSONObject answer;
    answer.Set("WN", name);
    if (!count.isNone()) answer.Set("Ct", count);
    return answer;
}

class MainMenu : public testing::Test {
protected:
    MainMenu() {
        OutgoingMessages::Open();
        NewPlayer();
    }
    ~MainMenu() override {
        Scenes::EndAll();
        StaticPlayer::SetPlayerData(nullptr);
        OutgoingMessages::ClearMessages();
        OutgoingMessages::Open(false);
        Input::Clear();
        ItemPacks::newItemPacks.clear();
        RemoteTuningVariables::useFullTutorial = true;  // its initial value
        RemoteTuningVariables::showLoungeWorldInMainMenu = {};
        Settings::Device() = savedSettings;
    }

    // A player who has just finished the tutorial, on a device that knows the news and has never shown the menu.
    void NewPlayer() {
        Settings::Device() = savedSettings;
        Settings::Device().SetInt(ConfigData::updateInfoKey, MainMenuLogic::updateInfoVersion);
        Settings::Device().SetInt(ConfigData::legalTextsShownSaveKey, 2);
        player = std::make_shared<PlayerData>();
        player->tutorialState = TutorialState::TutorialCompleted;
        player->nameChangeCounter = 1;
        StaticPlayer::email = "ann@example.com";
        StaticPlayer::SetPlayerData(player);
        MainMenuLogic::mainMenuVisitTimesThisSession = 0;
        MainMenuLogic::EnableInfoPopups();
    }
    static void Open() {
        OutgoingMessages::ClearMessages();
        Scenes::Load(SceneLoader::mainMenuSceneName);
        Settle();
    }
    static void Settle(float seconds = 1.2f) {
        for (float time = 0; time < seconds; time += 0.05f) Engine::RunFrame(0.05f);
    }
    static void Press(Key key) {
        Input::PutKey(key, true);
        Input::PutStroke({key, ""});
        Input::PutKey(key, false);
        Settle(0.5f);
    }
    static void Tap(const std::string& path) {
        const Vector2 place = Piece(path).rectangle->OnScreen().Center();
        Input::PutTouch(0, Input::Phase::Began, place);
        Input::PutTouch(0, Input::Phase::Ended, place);
        Settle(0.5f);
    }
    static void LookUp(const std::string& name, const BSONValue& count) {
        Worlds().SetTypedName(name);
        Worlds().UpdateLoadWorldInfo(WorldInfo(ToUpper(name), count));
    }

    static MainMenuLogic& Menu() { return *MainMenuLogic::GetInstance(); }
    static MainMenuBottomBar& Bar() { return *MainMenuBottomBar::GetInstance(); }
    static MainMenuWorlds& Worlds() { return *Menu().GetUIElementOfType<MainMenuWorlds>(); }
    static Node& Piece(const std::string& path) {
        return *BaseMenuUI::FindGameObject(Scenes::FindByName("MainMenuCanvas/MainMenu"), path);
    }
    static std::string OnPage(const std::string& path) { return "ContentArea/MainMenuWorlds/Contents/" + path; }
    static std::string EntryText(const std::string& name) {
        return Piece(OnPage("EnterWorld/" + name)).GetComponent<Label>()->Text();
    }
    static std::string LitButtons() {
        std::string lit;
        for (const std::string name : {"Join", "Create"})
            if (Piece(OnPage("EnterWorld/" + name)).GetComponent<Button>()->interactable) lit += name;
        return lit;
    }
    static bool IsShown(Screen screen) {
        const BaseMenuUI* menu = Menu().GetMenu(screen);
        return menu && menu->node->IsActive() && menu->tweenState == MenuTweenState::Visible;
    }
    static bool IsVeiled() { return Menu().GetBlackVeil()->IsActiveAndEnabled(); }
    static bool PopupSays(const std::string& text) {
        return std::ranges::any_of(Piece("Popups").GetComponentsInChildren<Label>(),
                                   [&](const Label* label) { return Contains(label->Text(), text); });
    }
    // The requests since the last call, each with the world that it names.
    static std::vector<std::string> Sent() {
        const BSONObject batch = SimpleBSON::Load(OutgoingMessages::TurnMessagesToBytesAndConsumeThem());
        std::vector<std::string> sent;
        while (const BSONValue* next = batch.Find("m" + std::to_string(sent.size()))) {
            const BSONObject message = next->objectValue();
            sent.push_back(message["ID"].stringValue());
            for (const char* key : {"W", "WN", "WB"})
                if (message.ContainsKey(key)) sent.back() += " " + message[key].stringValue();
        }
        std::erase_if(sent, [](const std::string& id) {
            return id == "UFIPAT" || id == "BcsU" || id == "WREU";
        });  // sent at every visit
        return sent;
    }

    std::shared_ptr<PlayerData> player;

private:
    const Settings savedSettings = Settings::Device();
};
}  // namespace

// --- The world's name

TEST_F(MainMenu, InvalidWorldNamesAreExplainedAndNotSent) {
    Open();
    const std::pair<const char*, std::string> cases[] = {
        {"   ", ""},
        {"1st place", Text("CANT_START_NUMBER")},
        {"my place", Text("CANT_HAVE_SPACES")},
        {"pl@ce", Text("INVALID_SYMBOLS_WORLD")},
        {"a", Text("WORLD_NAME_TOO_SHORT") + "!"},
    };
    for (const auto& [name, reason] : cases) {
        SCOPED_TRACE(name);
        LookUp("Meadow", 1);
        Sent();
        Worlds().SetTypedName(name);
        EXPECT_EQ(EntryText("Title"), "World name:");
        EXPECT_EQ(EntryText("Status"), reason);
        EXPECT_EQ(LitButtons(), "");
        EXPECT_THAT(Sent(), IsEmpty());
    }
}

TEST_F(MainMenu, TheFieldKeepsTheKeyboardAfterARefusedName) {
    Open();
    for (const char* button : {"", "Join"}) {
        SCOPED_TRACE(button);
        Piece(OnPage("EnterWorld/Field")).GetComponent<InputField>()->SetText("a", true);
        *button ? Tap(OnPage(std::string("EnterWorld/") + button)) : Press(Key::Enter);
        EXPECT_TRUE(InputField::Current());
        EXPECT_EQ(EntryText("Status"), Text("WORLD_NAME_TOO_SHORT") + "!");
        Press(Key::Escape);
        EXPECT_FALSE(InputField::Current());
        Press(Key::Enter);
        EXPECT_TRUE(InputField::Current());
        Press(Key::Escape);
        EXPECT_FALSE(InputField::Current());
    }
}

TEST_F(MainMenu, TheServersAnswerEnablesOneButton) {
    Open();
    const std::string error = Text("ERROR_FAILED_TO_LOAD_WORLD") + "!";
    const struct {
        BSONValue count;
        std::string status, lit;
        bool hasIcon;
    } cases[] = {
        {0, "Players there: 0", "Join", true},
        {120, "Players there: 50", "Join", true},
        {-1, "", "Join", true},
        {-2, "", "Join", false},
        {-3, "", "Create", true},
        {-4, error, "", false},
        {{}, error, "", false},
        {std::string("many"), error, "", false},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(&each - cases);
        Worlds().SetTypedName("");
        LookUp("Meadow", each.count);
        EXPECT_THAT(Sent(), ElementsAre("MWli MEADOW"));
        EXPECT_EQ(EntryText("Status"), each.status);
        EXPECT_EQ(LitButtons(), each.lit);
        EXPECT_EQ(Piece(OnPage("EnterWorld/StatusIcon")).IsActive(), each.hasIcon);
    }
    Worlds().SetTypedName("Meadow");
    EXPECT_THAT(Sent(), ElementsAre("MWli MEADOW")) << "after an error the same name is tried again";
}

TEST_F(MainMenu, ALateAnswerDoesNotCountForAnotherName) {
    Open();
    for (const char* next : {"Meadows", "Meadow!", ""}) {
        Worlds().SetTypedName("Meadow");
        Worlds().SetTypedName(next);
        Worlds().UpdateLoadWorldInfo(WorldInfo("MEADOW", 1));
        EXPECT_EQ(LitButtons(), "") << next;
    }
}

TEST_F(MainMenu, AButtonPressedTooEarlyTakesEffectWithTheAnswer) {
    const struct {
        const char *button, *nextName;  // no button: Enter
        int count;                      // of the answer about the first name
        bool creates, joins;
    } cases[] = {{"Create", nullptr, -3, true, false}, {nullptr, nullptr, -3, true, false},
                 {"Join", nullptr, 0, false, true},    {nullptr, nullptr, 0, false, true},
                 {"Create", nullptr, 0, false, false}, {"Create", nullptr, -4, false, false},
                 {"Create", "Brook", -3, false, false}};
    for (const auto& each : cases) {
        SCOPED_TRACE(&each - cases);
        Open();
        auto* field = Piece(OnPage("EnterWorld/Field")).GetComponent<InputField>();
        field->SetText("Meadow", true);
        each.button ? Tap(OnPage(std::string("EnterWorld/") + each.button)) : Press(Key::Enter);
        if (each.nextName) field->SetText(each.nextName, true);
        EXPECT_THAT(Sent(), ElementsAre("MWli MEADOW"));
        Worlds().UpdateLoadWorldInfo(WorldInfo("MEADOW", each.count));
        Settle(0.4f);
        EXPECT_EQ(IsShown(Screen::WorldGenerationPopupUI), each.creates);
        EXPECT_EQ(Sent() == std::vector<std::string>{"TTjW MEADOW 0"}, each.joins);
        Menu().HideLoading();
    }
}

TEST_F(MainMenu, EscapeEndsTypingOrAPopupButNotTheGame) {
    Open();
    ASSERT_TRUE(InputField::Current());
    Press(Key::Escape);
    EXPECT_FALSE(InputField::Current());
    Menu().ShowWorldGenPopup("Meadow");
    Settle();
    Press(Key::Escape);
    EXPECT_FALSE(IsShown(Screen::WorldGenerationPopupUI));
    EXPECT_FALSE(Engine::IsEnding());
}

TEST_F(MainMenu, AnotherWindowSizeKeepsTheTypedNameAndTheOpenPopup) {
    Open();
    const int errors = LoggedErrorCount();
    const Ref<BaseMenuUI> before = &Worlds();
    LookUp("Meadow", -3);
    Tap(OnPage("EnterWorld/Create"));
    Scenes::FindByName("MainMenuCanvas")->GetComponent<Canvas>()->resized.Call({1600, 900});
    Settle();
    EXPECT_FALSE(before);
    EXPECT_TRUE(IsShown(Screen::MainMenuWorlds) && IsShown(Screen::MainMenuBottomBar));
    EXPECT_TRUE(IsShown(Screen::WorldGenerationPopupUI) && IsVeiled());
    EXPECT_EQ(Worlds().TypedName(), "Meadow");
    EXPECT_EQ(LoggedErrorCount(), errors);
}

TEST_F(MainMenu, ARebuiltPageStillReportsAFailedMail) {
    Open();
    Menu().ChangeToMenu(Screen::MainMenuPersonal);
    Settle();
    const Ref<BaseMenuUI> before = Menu().GetMenu(Screen::MainMenuPersonal);
    Scenes::FindByName("MainMenuCanvas")->GetComponent<Canvas>()->resized.Call({1600, 900});
    const std::string page = "ContentArea/MainMenuPersonal/Panel/";
    Piece(page + "Form/Window/Content/SEND_VERIFICATION/Value").GetComponent<Button>()->clicked.Call();
    Engine::RunFrame(0.25f);
    EXPECT_FALSE(before);
    for (int i = 0; i < 300 && LoadingScreenController::IsLoading(); i++) {  // nobody sends mails here
        Engine::RunFrame(0.05f);
        usleep(1000);
    }
    EXPECT_EQ(Piece(page + "Instruction").GetComponent<Label>()->Text(), Text("VERIFICATION_MAIL_FAILED"));
}

// --- Into a world

TEST_F(MainMenu, OnlyAffordableBiomesCanBeChosen) {
    Open();
    const std::pair<int, const char*> cases[] = {
        {4999, "TTjW MEADOW 0"}, {5000, "TTjW MEADOW 1"}, {24999, "TTjW MEADOW 3"}, {25000, "TTjW MEADOW 4"}};
    for (const auto& [gems, dearest] : cases) {
        player->gems = gems;
        ASSERT_TRUE(Menu().ShowWorldGenPopup("Meadow"));
        Settle();
        Tap("BottomBar/MainMenuBottomBar/News");  // outside the popup
        if (gems < 25000) Tap("Popups/WorldGenerationPopupUI/Biomes/Alien");
        for (int i = 0; i < 5; i++) Press(Key::Right);
        Press(Key::Enter);
        if (gems >= 5000) {
            EXPECT_THAT(Sent(), testing::IsEmpty()) << "what costs something must be confirmed first";
            Settle();
            Tap("Popups/BluePopupUI/PositiveButton");
        }
        EXPECT_THAT(Sent(), ElementsAre(dearest));
        Menu().HideLoading();
    }
}

TEST_F(MainMenu, ARefusalIsShownEvenWhileTheBiomesClose) {
    Open();
    Menu().ShowWorldGenPopup("Meadow");
    Settle();
    Menu().HidePopup(Screen::WorldGenerationPopupUI);
    Menu().TryToJoinFail(WorldJoinResult::TooManyPlayersInServer);
    Settle();
    EXPECT_TRUE(PopupSays(Text("JOINFAIL_SERVERFULL")));
    EXPECT_TRUE(IsVeiled());
}

TEST_F(MainMenu, JoiningNeedsAValidNameAndTheWorldsPageAtRest) {
    Open();
    const auto join = [](const char* name) {
        Menu().ClickJoinWorldFromMainMenu(name);
        return Sent();
    };
    for (const auto& [name, reason] : {std::pair{"  ", "ENTER_WORLD_NAME"}, {"a b", "JOINFAIL_INVALIDNAME"}}) {
        EXPECT_THAT(join(name), IsEmpty());
        Settle();
        EXPECT_TRUE(PopupSays(Text(reason)));
        Press(Key::Enter);
    }
    Menu().JoinRandomWorldFromMainMenu();
    EXPECT_THAT(Sent(), IsEmpty());
    Menu().ChangeToMenu(Screen::MainMenuNews);
    Settle();
    EXPECT_THAT(join("Meadow"), IsEmpty());
    Menu().ChangeToMenu(Screen::MainMenuWorlds);
    Settle();
    Menu().menuAnimating = true;
    EXPECT_THAT(join("Meadow"), IsEmpty());
    Menu().menuAnimating = false;
    EXPECT_THAT(join(" meadow "), ElementsAre("TTjW MEADOW 0"));
    EXPECT_TRUE(LoadingScreenController::IsFullScreen());
}

// A word may be banned long after it was used as a world's name.
TEST_F(MainMenu, AWorldWithABannedNameCanStillBeEnteredFromAList) {
    Open();
    Menu().ClickJoinWorldFromMainMenu("Bastard");
    EXPECT_THAT(Sent(), IsEmpty());
    Settle();
    Press(Key::Enter);
    Menu().ChangeToMenu(Screen::MainMenuWorldsSubMenuMyWorlds);
    Settle();
    Sent();
    Menu().ClickJoinWorldFromMainMenu("Bastard");
    EXPECT_THAT(Sent(), ElementsAre("TTjW BASTARD 0"));
}

TEST_F(MainMenu, EveryRefusalSaysWhyAndCanBeRead) {
    using enum WorldJoinResult;
    const struct {
        WorldJoinResult result;
        const char *says, *banState = "";
    } cases[] = {
        {TooManyPlayersInServer, "JOINFAIL_SERVERFULL"},
        {TooManyPlayersInWorld, "JOINFAIL_WORLDFULL"},
        {MaintenanceStarting, "JOINFAIL_MAINTENANCE"},
        {NotValidWorldName, "JOINFAIL_INVALIDNAME"},
        {UserIsBanned, "BANNED_GAME", "Universal"},
        {UserIsBanned, "BANNED", "World"},
        {UserIsBanned, nullptr, "Other"},
        {AdminLockedWorld, "JOINFAIL_LOCKED"},
        {UserHasWarning, "PAY_ATTENTION_WARNING"},
        {WorldUnavailable, "JOINFAIL_UNAVAILABLE"},
        {ServerTimeOut, "JOINFAIL_TIMEOUT"},
        {NotAllowed, "JOINFAIL_NOT_ALLOWED"},
        {AlreadyHere, "INVALID_WORLD_NAME"},
        {WorldJoinResult(200), "INVALID_WORLD_NAME"},
    };
    player->banEndDate = BrindleTime::Get().AddDays(0.2);
    player->banUniversalReason = player->reasonForWarning = "Pulling down what others have built, again and again";
    for (const auto language : {TextManager::LanguageSelection::Polish, TextManager::LanguageSelection::English}) {
        ConfigData::languageSelection = int(language);
        ConfigData::ReloadLocalization();
        Open();
        for (const auto& each : cases) {
            SCOPED_TRACE(&each - cases);
            player->banState = each.banState;
            Menu().ShowLoading();
            Menu().TryToJoinFail(each.result);
            Settle(0.5f);
            EXPECT_FALSE(LoadingScreenController::IsLoading());
            EXPECT_EQ(IsVeiled(), each.says != nullptr);
            if (!each.says) continue;
            EXPECT_TRUE(PopupSays(Text(each.says)));
            EXPECT_THAT(Proofread(&Piece("Popups")), IsEmpty());
            Press(Key::Enter);
            ASSERT_FALSE(IsVeiled());
        }
    }
}

// --- Popups and their veil

TEST_F(MainMenu, QuestionsAppearOneAfterTheOther) {
    Open();
    std::string answers;
    const auto ask = [&](const char* topic, PopupEvent onYes) {
        Ask({.topic = topic, .onYes = [&answers, topic, onYes] { answers += topic, onYes ? onYes() : void(); }});
    };
    ask("first ", [&] { ask("third ", {}); });
    ask("second ", {});
    Settle();
    EXPECT_FALSE(Menu().ShowWorldGenPopup("Meadow"));
    for (const char* topic : {"first ", "second ", "third "}) {
        EXPECT_TRUE(PopupSays(topic) && IsVeiled());
        Tap("Popups/BluePopupUI/PositiveButton");
        Settle();
    }
    EXPECT_EQ(answers, "first second third ");
    EXPECT_FALSE(IsShown(Screen::BluePopupUI) || IsVeiled());
}

TEST_F(MainMenu, APopupIsUsableAgainAfterAQuestionOverIt) {
    Open();
    Menu().ShowWorldGenPopup("Meadow");
    Settle();
    Ask({.topic = "Title", .body = "Shown", .mode = PopupMode::JustAction});
    Settle();
    EXPECT_TRUE(PopupSays("Shown"));
    EXPECT_EQ(Piece("Popups/PopupsBlackVeil").SiblingIndex() + 1, Piece("Popups/BluePopupUI").SiblingIndex());
    Press(Key::Escape);  // closes the upper one
    EXPECT_TRUE(IsShown(Screen::WorldGenerationPopupUI) && IsVeiled());
    Tap("Popups/WorldGenerationPopupUI/NegativeButton");
    EXPECT_FALSE(IsVeiled());
}

TEST(SceneObjectPool, GrowsAsNeededAndTakesEachPieceBackOnce) {
    Node* planet = Node::Create("Planet");
    SceneObjectPool pool(planet, 2);
    Node *first = pool.Get(), *second = pool.Get(), *third = pool.Get();
    EXPECT_TRUE(first->IsActive() && second->IsActive() && third->IsActive());
    EXPECT_EQ(pool.Count(), 0);
    for (Node* each : {first, second, third, first}) pool.Return(each);
    EXPECT_FALSE(first->IsActive());
    EXPECT_EQ(pool.Count(), 3);
    EXPECT_EQ(pool.Get(), third);
    Scenes::EndAll();
}

// --- Prompts on arrival

TEST_F(MainMenu, OnlyTheMostUrgentPromptAppearsOnArrival) {
    // From the least to the most urgent; each row adds a reason to those before it.
    const struct {
        std::function<void()> reason;
        std::string sent, says;
    } cases[] = {
        {[&] { player->nameChangeCounter = 1; }, "", "SET_EMAIL"},
        {[&] { player->nameChangeCounter = 0; }, "", "SET_YOUR_NAME"},
        {[&] { player->clanId = 1, player->clanMemberRank = ClanMemberRank::Member; }, "CGemB", ""},
        {[&] { player->IncreaseVipTime(1); }, "DailyBonusGiveAway", ""},
        {[&] { player->tutorialState = TutorialState::TutorialPhase4; }, "", ""},  // its own page covers the menu
    };
    for (std::size_t last = 0; last < std::size(cases); last++) {
        SCOPED_TRACE(last);
        NewPlayer();
        StaticPlayer::email.clear();
        for (std::size_t i = 0; i <= last; i++) cases[i].reason();
        Open();
        EXPECT_EQ(Join(Sent(), ", "), cases[last].sent);
        const bool isAsked = !cases[last].says.empty();
        EXPECT_EQ(IsVeiled(), isAsked || player->tutorialState == TutorialState::TutorialPhase4);
        EXPECT_EQ(IsShown(Screen::BluePopupUI), isAsked);
        EXPECT_TRUE(!isAsked || PopupSays(Text(cases[last].says)));
        EXPECT_TRUE(IsShown(Screen::MainMenuWorlds));
    }
}

TEST_F(MainMenu, PlayersWhoOptedOutAreAskedForTheTermsUntilTheyAccept) {
    player->optedToTerms = false;
    Open();
    ASSERT_TRUE(IsShown(Screen::TermsPopupUI));
    BaseMenuUI& terms = *Menu().GetMenu(Screen::TermsPopupUI);
    for (const char* list : {"Birth/Day", "Birth/Month"}) terms.FindComponent<DropDown>(list)->chosen.Call(1);
    terms.FindComponent<DropDown>("Birth/Year")->chosen.Call(30);
    for (const char* button : {"PositiveButton", "Agree", "PositiveButton"})
        terms.FindComponent<Button>(button)->clicked.Call();
    Open();
    EXPECT_FALSE(IsShown(Screen::TermsPopupUI));
}

TEST_F(MainMenu, DailyGemsAreClaimedUnlessANoticeComesFirst) {
    player->IncreaseVipTime(1);
    MainMenuLogic::DisableInfoPopupsThisTime();
    Open();
    EXPECT_THAT(Sent(), IsEmpty());
    Open();
    EXPECT_THAT(Sent(), ElementsAre("DailyBonusGiveAway"));
    EXPECT_TRUE(LoadingScreenController::IsLoading());
    Hear(Message("DailyBonusGiveAway").Add("ER", "late"));
    EXPECT_FALSE(LoadingScreenController::IsLoading());
    EXPECT_TRUE(MainMenuLogic::InfoPopupsEnabled());
    player->nextDailyBonusGiveAwayClaimTime = BrindleTime::Get().AddDays(1);
    Open();
    EXPECT_THAT(Sent(), IsEmpty());
}

TEST_F(MainMenu, ClanGemsComeAfterVIPGems) {
    player->IncreaseVipTime(1);
    player->clanId = 1, player->clanMemberRank = ClanMemberRank::Member;
    Open();
    EXPECT_THAT(Sent(), ElementsAre("DailyBonusGiveAway"));
    Hear(Message("DailyBonusGiveAway").Add(NetStrings::Success, true));
    Settle();
    Tap("Popups/SimpleBluePopupUI/ActionButton");
    Settle();
    EXPECT_THAT(Sent(), ElementsAre("CGemB"));
    Hear(Message("CGemB").Add(NetStrings::Success, true).Add(NetStrings::GemAmount, 50));
    Settle();
    EXPECT_TRUE(IsShown(Screen::SimpleBluePopupUI));
}

TEST_F(MainMenu, PlayersAreRemindedOfAnOfferAtTheSecondVisit) {
    constexpr auto wings = LimitedOfferType::StarterWingsBundle;
    for (const int daysLeft : {2, -1}) {
        SCOPED_TRACE(daysLeft);
        NewPlayer();
        player->limitedOffersAvailable = {
            {wings, LimitedOfferStatus::Available, {}, BrindleTime::Get().AddDays(daysLeft)}};
        for (const char* sent : {"", daysLeft > 0 ? "ClOS" : "", ""}) {
            Open();
            EXPECT_EQ(Join(Sent(), ", "), sent);
            EXPECT_TRUE(IsShown(Screen::MainMenuWorlds));
        }
        EXPECT_EQ(player->GetLimitedOfferForShopTopArea() == wings, daysLeft > 0) << "at the top of the shop";
    }
}

TEST_F(MainMenu, NewsIsShownOnceButNotAtANewcomersFirstVisit) {
    for (const bool isNewcomer : {true, false}) {
        Settings::Device().SetInt(ConfigData::updateInfoKey, 0);
        MainMenuLogic::mainMenuVisitTimesThisSession = 0;
        player->nameChangeCounter = isNewcomer ? 0 : 1;
        for (const bool isTold : {!isNewcomer, isNewcomer, false}) {
            Open();
            EXPECT_EQ(IsShown(Screen::UpdateInfoMainMenuPopupUI), isTold) << isNewcomer;
        }
    }
}

TEST_F(MainMenu, AnEmailAddressIsRequestedOnceAtSomeLevels) {
    player->nameChangeCounter = 1;
    StaticPlayer::email.clear();
    for (const auto& [level, asks] : {std::pair{3, true}, {6, true}, {6, false}, {7, false}, {10, true}}) {
        player->xpLevel = level;
        MainMenuLogic::mainMenuVisitTimesThisSession = 0;
        Open();
        EXPECT_EQ(IsShown(Screen::BluePopupUI), asks) << level;
    }
    Tap("Popups/BluePopupUI/ActionButton");
    EXPECT_TRUE(IsShown(Screen::MainMenuPersonal));
    EXPECT_FALSE(IsVeiled());
}

// Such a server takes no passwords, and so no address either.
TEST_F(MainMenu, WithoutHttpsPlayersAreAskedForNothingButAName) {
    const std::string before = std::exchange(AsynchronousClient::serverAddress, "192.0.2.7");
    StaticPlayer::email.clear();
    player->xpLevel = 3;
    Open();
    EXPECT_FALSE(IsShown(Screen::BluePopupUI)) << "no address is requested";
    Tap("BottomBar/MainMenuBottomBar/Personal");
    Settle();
    for (const Button* button : Piece("ContentArea/MainMenuPersonal/Panel/Form").GetComponentsInChildren<Button>())
        EXPECT_FALSE(button->node->Parent()->rectangle->takesTouches) << button->node->Parent()->name;
    MainMenuPersonal::AskForName();
    Settle();
    EXPECT_EQ(Piece("Popups/MainMenuAccountPopup/Form").GetComponentsInChildren<InputField>().size(), 1u);
    AsynchronousClient::serverAddress = before;
}

TEST_F(MainMenu, ARatingIsRequestedAtGrowingIntervalsUntilTheThirdRefusal) {
    const DateTime made = DateTime::FromDate(2024, 1, 1);
    DateTime now = made;
    for (const auto& [days, decline] : {std::pair{3, "NOT_NOW"}, {7, "NOT_NOW"}, {12, "NO_THANKS"}}) {
        SCOPED_TRACE(days);
        now = now.AddDays(days);
        EXPECT_FALSE(RatingRequest::IsDue(now, made)) << "starts are counted afresh";
        Settings::Device().SetInt("StartupCount", 30);
        EXPECT_FALSE(RatingRequest::IsDue(now.AddSeconds(-1), made));
        EXPECT_TRUE(RatingRequest::IsDue(now, made));
        EXPECT_STREQ(RatingRequest::DeclineTextKey(), decline);
        RatingRequest::NoteAsked(now);
        RatingRequest::RateLater();
    }
    Settings::Device().SetInt("StartupCount", 30);
    EXPECT_FALSE(RatingRequest::IsDue(now.AddDays(100), made));

    NewPlayer();
    Settings::Device().SetInt("StartupCount", 30);
    RatingRequest::DoRating();
    EXPECT_FALSE(RatingRequest::IsDue(now, made));
}

TEST_F(MainMenu, TheTutorialAllowsOnlyANewWorld) {
    RemoteTuningVariables::useFullTutorial = true;
    player->tutorialState = TutorialState::TutorialPhase4;
    Open();
    Tap("BottomBar/MainMenuBottomBar/News");
    Tap(OnPage("BottomLeft/Help"));
    EXPECT_EQ(Menu().GetCurrentMenu(), Screen::MainMenuWorlds);
    LookUp("Meadow", -3);
    Tap(OnPage("EnterWorld/Create"));
    EXPECT_THAT(Sent(), ElementsAre("MWli MEADOW", "TTjW MEADOW 0"));
}

// --- Pages and tabs

TEST_F(MainMenu, TabsOpenTheirPageAndLoseTheirBadge) {
    player->currentNewsVersion = 3;
    ItemPacks::newItemPacks["Blocks"] = {"Castle"};
    Open();
    const auto badges = [] {
        return std::vector{Bar().IsShown(Badge::News), Bar().IsShown(Badge::FreeGems), Bar().IsShown(Badge::Shop)};
    };
    EXPECT_THAT(badges(), ElementsAre(true, true, true));
    Bar().TabClicked(Screen::MainMenuShop);
    Bar().TabClicked(Screen::MainMenuNews);  // too soon
    Settle();
    EXPECT_TRUE(IsShown(Screen::MainMenuShop));
    EXPECT_FALSE(IsShown(Screen::MainMenuWorlds));
    EXPECT_THAT(badges(), ElementsAre(true, false, false));

    Tap("BottomBar/MainMenuBottomBar/News");
    Tap("BottomBar/MainMenuBottomBar/News");
    EXPECT_TRUE(IsShown(Screen::MainMenuNews));
    EXPECT_THAT(badges(), ElementsAre(false, true, true));
    EXPECT_THAT(Sent(), ElementsAre("ULS", "ULS", "GVN"));  // friends see who is in the shop
}

TEST_F(MainMenu, AMailForAForgottenPasswordNeedsAnAddress) {
    Open();
    StaticPlayer::email = "nowhere";
    dynamic_cast<MainMenuAccountPopup&>(*Menu().GetMenu(Screen::MainMenuAccountPopup)).kind =
        MainMenuAccountPopup::Kind::Recovery;
    Menu().ShowPopup(Screen::MainMenuAccountPopup);
    Settle();
    EXPECT_TRUE(PopupSays("nowhere"));
    Tap("Popups/MainMenuAccountPopup/PositiveButton");
    EXPECT_TRUE(PopupSays(Text("EMAIL_NOT_VALID")));
}

TEST_F(MainMenu, OnlyABanFromTheGameKeepsPlayersFromLoggingOut) {
    Open();
    Tap("BottomBar/MainMenuBottomBar/Personal");
    const struct {
        const char* from;
        int days;  // until it ends; 0 for never
        bool holds;
    } cases[] = {{"World", 1, false}, {"Universal", -1, false}, {"Universal", 1, true}, {"Universal", 0, true}};
    for (const auto& [from, days, holds] : cases) {
        Hear(Message("TTjW")
                 .Add("JR", WorldJoinResult::UserIsBanned)
                 .Add("BPl", 1)
                 .Add(NetStrings::BanState, std::string(from))
                 .Add(NetStrings::Timestamp, days ? BrindleTime::Get().AddDays(days).ticks : 0));
        Settle();
        Tap("ContentArea/MainMenuPersonal/Panel/LogOut");
        Settle();
        EXPECT_EQ(PopupSays(Text("BANNED_LOGOUT")), holds) << from << " " << days;
        EXPECT_EQ(PopupSays(Text("CONFIRM_LOGOUT_BODY")), !holds) << from << " " << days;
        Press(Key::Escape);
        Settle();
    }
}

TEST_F(MainMenu, TheBackButtonWorksOnceASecond) {
    Open();
    for (const Screen reached : {Screen::MainMenuWorlds, Screen::MainMenuWorldsSubMenuHelp}) {
        Menu().ChangeToMenu(Screen::MainMenuWorldsSubMenuHelp);
        Settle(0.35f);
        Menu().ShowBackButton();
        Menu().BackButtonClicked();
        Settle(0.35f);
        EXPECT_TRUE(IsShown(reached));
    }
    Settle();
    Tap("BackButton");
    EXPECT_TRUE(IsShown(Screen::MainMenuWorlds));
    EXPECT_FALSE(Piece("BackButton").IsActive());
}

TEST_F(MainMenu, PlanetsMakeRoomForTheLounge) {
    for (const bool withLounge : {false, true}) {
        RemoteTuningVariables::showLoungeWorldInMainMenu.fill(withLounge);
        Open();
        EXPECT_EQ(Piece(OnPage("Planets/Lounge")).IsActive(), withLounge);
        EXPECT_NEAR(Piece(OnPage("Planets/MyWorlds")).LocalPosition().x, withLounge ? 733 : 741, 1);
        EXPECT_THAT(Proofread(&Piece(OnPage("Planets"))), IsEmpty());
    }
}

// --- Special events

// A shortcut into its world, and a badge until all that is new has been read.
TEST_F(MainMenu, ARunningEventIsNewUntilItIsReadAndGoneWhenItIsOver) {
    const std::string first = OnPage("TopRight/EventWorld1"), second = OnPage("TopRight/EventWorld2"),
                      badge = OnPage("TopLeft/Events/New");
    const auto tell = [](const std::vector<WorldRandomEventType>& events) {
        Worlds().node->GetComponent<MainMenuSpecialEventData>()->QueryForCurrentEvents();
        BSONObject news;
        news.Set("ID", "WREU");
        std::vector<std::int32_t> types;
        for (const WorldRandomEventType each : events) types.push_back(int(each));
        news.Set("WREgA", types);
        news.Set("T", std::vector<std::int64_t>(types.size(), BrindleTime::Get().AddSeconds(3700).ticks));
        Hear(news);
        Settle(0.3f);
    };
    Open();
    Node::Create("NetworkClient")->AddComponent<NetworkClient>();
    EXPECT_FALSE(Piece(first).IsActive());
    tell({WorldRandomEventType::CommissionEvent, WorldRandomEventType::Summer});
    EXPECT_TRUE(Piece(first).IsActive());
    EXPECT_FALSE(Piece(second).IsActive()) << "only one has a world";
    EXPECT_TRUE(Piece(badge).IsActive());

    Tap(OnPage("TopLeft/Events"));
    ASSERT_TRUE(IsShown(Screen::MainMenuWorldsSubMenuEvents));
    const std::string list = "ContentArea/MainMenuWorldsSubMenuEvents/";
    const Node* rows = Piece(list + "List/Row 1").Parent();
    for (std::size_t i = 0; i < rows->Children().size(); i++) {  // including those out of sight
        Node* row = rows->Children()[i].get();
        if (!row->IsActive()) continue;
        row->GetComponent<Button>()->clicked.Call();
        Settle(0.1f);
        EXPECT_EQ(Piece(list + "Detail/Name").GetComponent<Label>()->Text(),
                  BaseMenuUI::FindComponent<Label>(row, "Name")->Text());
        EXPECT_TRUE(row->Find("Chosen")->IsActive());
        EXPECT_FALSE(row->Find("New")->IsActive());
    }
    Press(Key::Escape);
    Settle();
    EXPECT_FALSE(Piece(badge).IsActive());

    tell({});
    EXPECT_FALSE(Piece(first).IsActive());
    EXPECT_TRUE(StaticPlayer::currentWorldRandomEvents.empty());
    tell({WorldRandomEventType::Summer});
    Sent();
    Tap(first);
    EXPECT_THAT(Sent(), testing::Contains(testing::HasSubstr("TTjW")));
    StaticPlayer::currentWorldRandomEvents.clear();
    StaticPlayer::currentWorldRandomEventEndTimes.clear();
}

// An event is new again when it begins, even if it was read before that, or the last time.
TEST(EventNews, AreReadOncePerEvent) {
    const ListedEvent summer{.event = WorldRandomEventType::Summer},
        cup{.occasion = WorldFakeRandomEventType::FishingTournament};
    const auto running = [](bool isSummer, int day) {
        StaticPlayer::currentWorldRandomEvents.clear();
        if (isSummer) StaticPlayer::currentWorldRandomEvents = {WorldRandomEventType::Summer};
        BrindleTime::SetTimeOffset(DateTime::FromDate(2025, 1, day, 8), 0, 0);
        EventNews::ForgetOccasionsThatAreOver();
    };
    running(true, 24);  // the cups are open
    for (ListedEvent event : {summer, cup}) {
        event.isComing = true;
        EventNews::MarkAsSeen(event);
        EXPECT_FALSE(EventNews::HasSeen(event));
        event.isComing = false;
        EventNews::MarkAsSeen(event);
        EXPECT_TRUE(EventNews::HasSeen(event));
    }
    running(false, 28);
    running(true, 31);
    for (const ListedEvent& event : {summer, cup}) EXPECT_FALSE(EventNews::HasSeen(event));
    StaticPlayer::currentWorldRandomEvents.clear();
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}
