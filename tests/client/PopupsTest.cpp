// Popups, the options menu and the text entry over a world, used as a player would.
#include <gmock/gmock.h>

#include "client/session/ControllerHelper.h"
#include "client/session/SceneLoader.h"
#include "client/ui/framework/BrindleInputField.h"
#include "client/ui/framework/Proofreading.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/mainmenu/DisplayMetricsUtil.h"
#include "client/ui/options/OptionsMenuUI.h"
#include "client/ui/popups/ActionPopupUI.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/widgets/DropDown.h"
#include "client/ui/widgets/ResultsUI.h"
#include "client/world/WorldController.h"
#include "engine/Engine.h"
#include "engine/device/Input.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "features/rewards/Rewards.h"
#include "features/shop/Shop.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/Device.h"
#include "model/config/csv/Tables.h"
#include "model/items/Locks.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/OutgoingMessages.h"
#include "model/world/World.h"
#include "tests/support/Items.h"
#include "tests/support/Sent.h"

using testing::HasSubstr;
using testing::Not;

namespace {
class Popups : public testing::Test {
protected:
    Popups() {
        record->playerId = "me";
        record->tutorialState = TutorialState::TutorialCompleted;
        StaticPlayer::SetPlayerData(record);
        Scenes::Load(SceneLoader::worldSceneName);
        Run(1);
        root = ControllerHelper::rootUI;
        world = ControllerHelper::worldController->world.get();
        OutgoingMessages::Open();
        OutgoingMessages::ClearMessages();
    }
    ~Popups() override {
        OutgoingMessages::Open(false);
        Scenes::EndAll();
        StaticPlayer::ClearStaticPlayer();
        Physics::Clear();
        Input::Clear();
    }
    static void Run(float seconds = 0.5f) {
        for (float time = 0; time < seconds; time += 0.02f) Engine::RunFrame(0.02f);
    }
    void Open(Screen screen) {
        root->Open(screen);
        SeeWhatIsAsked();
    }
    void SeeWhatIsAsked() {
        Run();
        shown = root->GetMenufromCache(root->GetTopMostMenuItem());
    }
    static void TapAt(Vector2 place) {
        Input::PutTouch(0, Input::Phase::Began, place);
        Input::PutTouch(0, Input::Phase::Ended, place);
        Run();
    }
    void Tap(const std::string& path) const { TapAt(shown->FindGameObject(path)->rectangle->OnScreen().Center()); }
    static void Press(Key key) {
        Input::PutKey(key, true);
        Input::PutStroke({key, ""});
        Input::PutKey(key, false);
        Run();
    }
    bool Shows(const std::string& path) const { return shown->FindGameObject(path)->IsActive(); }
    std::string TextOf(const std::string& path) const { return shown->FindComponent<Label>(path)->Text(); }
    bool IsBackAtTheGame() const {
        return root->GetTopMostMenuItem() == Screen::GameplayUI && root->GetCurrentBlackVeils().empty();
    }
    PopupEvent Notes(const char* answer) {
        return [this, answer] { answers += answer; };
    }

    std::shared_ptr<PlayerData> record = std::make_shared<PlayerData>();
    RootUI* root = nullptr;
    World* world = nullptr;
    BaseMenuUI* shown = nullptr;
    std::string answers;
};
}  // namespace

// --- Messages and questions

TEST_F(Popups, HaveTheButtonsOfTheirModeAndCloseWithATapOutside) {
    using enum PopupMode;
    using enum Question::Look;
    const struct {
        Question::Look look;
        PopupMode mode;
        std::string buttons, answer;
    } cases[] = {
        {WithClose, JustAction, "Action", "yes"},
        {WithClose, JustClose, "Close", "no"},
        {WithClose, OkAndCancel, "PositiveNegative", "no"},
        {WithClose, ActionAndClose, "ActionClose", "no"},
        {WithClose, OkAndCancelAndClose, "PositiveNegativeClose", "no"},
        {Plain, JustClose, "Action", "yes"},
        {WithIcon, ActionAndClose, "Action", "no"},
        {Plain, OkAndCancelAndClose, "PositiveNegative", "no"},
        {Warning, JustAction, "Action", "no"},  // it has a negative answer
        {Warning, OkAndCancel, "PositiveNegative", "no"},
    };
    for (const auto& [look, mode, buttons, answer] : cases) {
        SCOPED_TRACE(fmt::format("look {} in mode {}", int(look), int(mode)));
        Ask({.topic = "Topic", .body = "Body", .mode = mode, .onYes = Notes("yes"), .onNo = Notes("no"), .look = look});
        SeeWhatIsAsked();
        std::string seen;
        for (const std::string name : {"Positive", "Negative", "Action", "Close"})
            if (const Node* button = shown->node->Find(name + "Button"); button && button->IsActive()) seen += name;
        EXPECT_EQ(seen, buttons);
        TapAt({20, 360});
        EXPECT_EQ(std::exchange(answers, ""), answer);
        EXPECT_TRUE(IsBackAtTheGame());
    }
}

TEST_F(Popups, QuestionsWaitTheirTurn) {
    const auto ask = [this](const char* topic, PopupEvent onYes) {
        Ask({.topic = topic, .onYes = [this, topic, onYes] { answers += topic, onYes ? onYes() : void(); }});
    };
    ask("first ", [&] { ask("third ", {}); });
    ask("second ", {});
    AskText({.topic = "text ", .onYes = [this](const std::string& text) { answers += text + " "; }});
    Run();
    Input::PutStroke({Key::None, "word "});
    Run(0.1f);
    Press(Key::Enter);  // the other popup is on top
    for (const std::string topic : {"first ", "second ", "third "}) {
        SeeWhatIsAsked();
        EXPECT_EQ(TextOf("HeaderText"), topic);
        Tap("PositiveButton");
    }
    EXPECT_EQ(answers, "word first second third ");
    Run();
    EXPECT_TRUE(IsBackAtTheGame());
}

// As soon as the first one closes, the one below is on top, and may check the keys in the same frame.
TEST_F(Popups, EnterAnswersOneWindowAtATime) {
    ResultsUI::leave = [this] { answers += "left", root->Close(Screen::ChallengeResultsUI); };
    std::vector<std::function<void()>> windows{
        [this] { root->Open(Screen::ChallengeResultsUI); }, [this] { Ask({.onYes = Notes("blue")}); },
        [this] { Ask({.onYes = Notes("brown"), .look = Question::Look::WithClose}); },
        [this] { AskAmount({.most = 3, .onYes = [this](int amount) { answers += std::to_string(amount); }}); }};
    for (const char* expected : {"3 brown blue left ", "left blue brown 3 "}) {
        for (const auto& open : windows) open(), Run();
        for (std::size_t i = 0; i < windows.size(); i++) Press(Key::Enter), answers += " ";
        EXPECT_EQ(std::exchange(answers, ""), expected);
        std::ranges::reverse(windows);
    }
    ResultsUI::leave = {};
}

TEST_F(Popups, QuestionsCloseWithTheirWorld) {
    for (int i = 0; i < 2; i++) Ask({.onYes = Notes("yes")});
    Run();
    Scenes::Load(SceneLoader::worldSceneName);
    Run(1);
    root = ControllerHelper::rootUI;
    EXPECT_TRUE(IsBackAtTheGame());
}

TEST_F(Popups, AScreenGivesWayToItsQuestion) {
    Open(Screen::OptionsMenuUI);
    Ask({.givesWay = Screen::OptionsMenuUI});
    SeeWhatIsAsked();
    EXPECT_FALSE(root->DoesOrderOfMenusContain(Screen::OptionsMenuUI));
    Press(Key::Escape);
    EXPECT_TRUE(IsBackAtTheGame());
}

TEST_F(Popups, TheBackKeyClosesAnOpenListBeforeItsScreen) {
    Open(Screen::SettingsUI);
    auto* list = shown->node->GetComponentInChildren<DropDown>();
    ASSERT_TRUE(list);
    shown->node->GetComponentInChildren<ScrollView>()->ScrollTo(list->node->rectangle);
    Run();
    TapAt(list->node->rectangle->OnScreen().Center());
    EXPECT_TRUE(list->IsOpen());
    Press(Key::Escape);
    EXPECT_FALSE(list->IsOpen());
    EXPECT_EQ(root->GetTopMostMenuItem(), Screen::SettingsUI);
    Press(Key::Escape);
    EXPECT_NE(root->GetTopMostMenuItem(), Screen::SettingsUI);
}

TEST_F(Popups, AnUnsavedSettingSurvivesAChangeOfTabs) {
    Open(Screen::SettingsUI);
    for (const char* row : {"SETTINGS_SHADOWS/Value", "Tabs0/Value/Tab2"}) {
        const Rectangle* piece = shown->FindGameObject(std::string("Form/Window/Content/") + row)->rectangle;
        shown->node->GetComponentInChildren<ScrollView>()->ScrollTo(piece);
        Run();
        TapAt(piece->OnScreen().Center());
    }
    Tap("NegativeButton");
    EXPECT_EQ(root->GetTopMostMenuItem(), Screen::BluePopupUI) << "it asks whether to keep the change";
}

TEST_F(Popups, OKIsDisabledDuringACountdown) {
    Ask({.yes = "250", .onYes = Notes("yes"), .okTimer = 2, .useGems = true});
    SeeWhatIsAsked();
    EXPECT_EQ(TextOf("PositiveButton/PositiveGemText"), "2");
    Tap("PositiveButton");
    Press(Key::Enter);
    EXPECT_EQ(answers, "");
    Run(1);
    EXPECT_EQ(TextOf("PositiveButton/PositiveGemText"), "250");
    Press(Key::Enter);
    EXPECT_EQ(answers, "") << "keys can't pay";
    Tap("PositiveButton");
    EXPECT_EQ(answers, "yes");
}

TEST_F(Popups, ADoubleTapPaysNothing) {
    const std::function<void()> offers[] = {[this] { Ask({.pays = true, .onYes = Notes("yes")}); },
                                            [this] { CustomIconPurchaseUI::Show({.positiveAction = Notes("yes")}); }};
    for (const auto& offer : offers) {
        offer();
        Run(0.3f);
        shown = root->GetMenufromCache(root->GetTopMostMenuItem());
        Tap("PositiveButton");
        EXPECT_EQ(answers, "");
        Tap("PositiveButton");
        EXPECT_EQ(std::exchange(answers, ""), "yes");
    }
}

// A question that costs something appears under a finger that has just tapped there. How often that player taps on, and
// how soon each time.
TEST_F(Popups, APlayerWhoIsTappingPaysOnlyOnceTheyHaveSeenTheQuestion) {
    Ask({});
    SeeWhatIsAsked();
    const Vector2 yes = shown->FindGameObject("PositiveButton")->rectangle->OnScreen().Center();
    Press(Key::Escape);
    const auto tap = [&] {
        Input::PutTouch(0, Input::Phase::Began, yes);
        Input::PutTouch(0, Input::Phase::Ended, yes);
        Run(0.04f);
    };
    const struct {
        const char* who;
        int taps;
        float pause;
        std::string answer;
        float longFrame = 0;  // before the tap is noticed
    } cases[] = {{"a triple tap", 2, 0.2f, ""},
                 {"an unhurried triple tap", 1, 0.42f, ""},
                 {"a tap before a slow phone shows the question", 1, 0.04f, "", 0.9f},
                 {"a player who has read it", 1, 0.7f, "yes"},
                 {"a player who insists", 3, 0.4f, "yes"}};
    for (const auto& [who, taps, pause, answer, longFrame] : cases) {
        Run(1);
        tap();
        Ask({.pays = true, .onYes = Notes("yes")});
        for (int i = 0; i < taps; i++) {
            Run(pause);
            Engine::RunFrame(longFrame);
            tap();
        }
        Run(1);
        EXPECT_EQ(std::exchange(answers, ""), answer) << who;
        if (!IsBackAtTheGame()) Press(Key::Escape);
    }
}

TEST_F(Popups, HaveTheirUsualSizeWhenFirstShown) {
    Ask({.topic = "Topic", .body = "A text of some length, which fills two of its lines well"});
    SeeWhatIsAsked();
    EXPECT_EQ(shown->node->LocalScale().x, ScreenScale::globalScaleFactor());
}

TEST_F(Popups, StayOnTheScreenWithAVeryLongTextAndInACorner) {
    std::string sermon;
    for (int i = 0; i < 300; i++) sermon += "word ";
    ConfigData::useGameplayUIOffset = true;  // the corner has a notch
    ActionPopupUI::SetActionPopupUI({1280, 0}, "Soil", {{"One"}, {"Two"}, {"Three"}, {"Four"}});
    for (const Screen screen : {Screen::BluePopupUI, Screen::ActionPopupUI}) {
        screen == Screen::BluePopupUI ? Ask({.topic = "Topic", .body = sermon}) : root->Open(screen);
        SeeWhatIsAsked();
        const Rect frame = shown->node->rectangle->OnScreen();
        EXPECT_GE(frame.y, -1) << NameOf(screen);
        EXPECT_LE(frame.Right(), 1281 - DisplayMetricsUtil::NotchWidth()) << NameOf(screen);
        EXPECT_THAT(Proofread(shown->node), testing::IsEmpty());
        Press(Key::Escape);
    }
    ConfigData::useGameplayUIOffset = false;
}

// The key or the tap that ends the typing closes nothing.
TEST_F(Popups, AHalfTypedPasswordSurvivesEscapeAndATapOutside) {
    AskText({.onYes = [this](const std::string& text) { answers = text; }, .onNo = Notes("no")});
    SeeWhatIsAsked();
    const auto type = [&](const char* text) {
        Input::PutStroke({Key::None, text});
        Run(0.1f);
    };
    type("open ");
    Press(Key::Escape);
    EXPECT_FALSE(InputField::Current());
    Tap("InputField");
    Press(Key::End);
    type("sesame");
    TapAt({20, 360});
    EXPECT_FALSE(InputField::Current());
    Tap("PositiveButton");
    EXPECT_EQ(answers, "open sesame");
    AskText({.onNo = Notes(" no")});
    Run();
    Press(Key::Escape);
    Press(Key::Escape);
    EXPECT_EQ(answers, "open sesame no");
}

TEST_F(Popups, ATapBesideTheWindowKeepsATypedTextOpen) {
    Open(Screen::SendMessageUI);
    Tap("Message");
    Input::PutStroke({Key::None, "Dear finder"});
    Run();
    for (int i = 0; i < 2; i++) TapAt({20, 360});  // the first one ends the typing
    EXPECT_EQ(root->GetTopMostMenuItem(), Screen::SendMessageUI);
    EXPECT_EQ(shown->FindComponent<InputField>("Message")->Text(), "Dear finder");
    Tap("NegativeButton");
    Open(Screen::SendMessageUI);
    TapAt({20, 360});
    EXPECT_TRUE(IsBackAtTheGame());
}

// --- The slider

TEST_F(Popups, TheSliderSplitsAnAmountSoThatBothPartsFit) {
    const struct {
        int most, initial;
        std::string stays, goes;
    } cases[] = {{1300, 0, "999", "301"},
                 {1300, 2000, "301", "999"},
                 {40'000, 0, "39\u00A0001", "999"},  // more than fits in 16 bits
                 {5, -1, "0", "5"}};
    for (const auto& [most, initial, stays, goes] : cases) {
        AskAmount({.item = soil, .least = 0, .most = most, .initial = initial, .verb = ItemActionVerb::Move});
        SeeWhatIsAsked();
        EXPECT_EQ(TextOf("SliderItems/YourAmountText"), stays) << most;
        EXPECT_EQ(TextOf("SliderItems/TargetAmountText"), goes) << most;
        Press(Key::Escape);
        EXPECT_TRUE(IsBackAtTheGame());
    }
}

TEST_F(Popups, TheSliderAsksForAPlainNumber) {
    int chosen = 0;
    AskAmount({.least = 880,
               .most = 1080,
               .initial = 955,
               .onYes = [&](int amount) { chosen = amount; },
               .bodyFor = [](int amount) { return std::to_string(amount * 2) + " gems"; },
               .isFrequency = true});
    SeeWhatIsAsked();
    EXPECT_FALSE(Shows("ItemSlot"));
    EXPECT_EQ(TextOf("SliderItems/YourAmountText"), "min 88.0");
    Tap("SliderItems/NextButton");
    EXPECT_EQ(TextOf("BodyText"), "1912 gems");
    TapAt({20, 360});  // this doesn't close it
    Tap("BottomItems/PositiveButton");
    EXPECT_EQ(chosen, 956);
    EXPECT_TRUE(IsBackAtTheGame());
}

TEST_F(Popups, TheSliderClosesWhenItsContainerIsGone) {
    const auto chest = std::make_shared<ILockSmall>();
    chest->itemId = 4711;
    AskAmount({.item = soil, .most = 5, .onNo = Notes("no"), .container = chest});
    Run(1);
    EXPECT_EQ(answers, "no");
    EXPECT_TRUE(IsBackAtTheGame());
}

// --- The options menu

namespace {
const std::string top = "TopGroup/ScaleGroup/", bottom = "BottomGroup/ScaleGroup/";
}

TEST_F(Popups, TheOptionsMenuOffersOnlyWhatThePlayerMayDo) {
    const struct {
        std::string owner;
        WorldTag tag;
        AdminStatus status;
        std::string offered;
    } cases[] = {{"", WorldTag::None, AdminStatus::None, "report "},
                 {"me", WorldTag::None, AdminStatus::None, "tag battle "},
                 {"666", WorldTag::None, AdminStatus::None, ""},
                 {"you", WorldTag::Farming, AdminStatus::None, "report tag "},
                 {"you", WorldTag::None, AdminStatus::Moderator, "report battle tools "}};
    const std::pair<const char*, std::string> parts[] = {{"report ", bottom + "ReportWorld"},
                                                         {"tag ", top + "TagButton"},
                                                         {"battle ", bottom + "Battle"},
                                                         {"tools ", "MidGroup/AdminToolsButton"}};
    for (const auto& [owner, tag, status, offered] : cases) {
        world->lockWorldDataHelper = owner.empty() ? nullptr : std::make_shared<ILockWorld>();
        if (const auto& lock = world->lockWorldDataHelper) lock->playerWhoOwnsLockId = owner, lock->isBattleOn = true;
        world->currentWorldTag = tag;
        record->playerAdminStatus = status;
        Open(Screen::OptionsMenuUI);
        std::string seen;
        for (const auto& [name, path] : parts) seen += Shows(path) ? name : "";
        EXPECT_EQ(seen, offered) << owner;
        EXPECT_THAT(Proofread(shown->node), testing::IsEmpty());
        Press(Key::Escape);
    }
    Open(Screen::OptionsMenuUI);
    Tap(bottom + "Battle/DisableBattleButton");
    EXPECT_THAT(Sent(), HasSubstr("ID='TABL'"));
    EXPECT_TRUE(IsBackAtTheGame());
}

TEST_F(Popups, AFullListOfFavouritesOnlyAllowsRemoval) {
    record->favoriteWorldList.assign(100, "OTHER");
    Open(Screen::OptionsMenuUI);
    Tap(top + "FavoriteButton");
    EXPECT_THAT(TextOf(top + "FloatNotification/Text"), HasSubstr("100"));
    EXPECT_THAT(Sent(), Not(HasSubstr("Favorite")));
    record->favoriteWorldList.back() = world->worldName;
    Tap(top + "FavoriteButton");
    EXPECT_THAT(Sent(), HasSubstr("ID='RemoveFavoriteWorld'"));
    Tap(top + "FavoriteButton");
    EXPECT_THAT(Sent(), HasSubstr("ID='SetFavoriteWorld'"));
    EXPECT_EQ(record->favoriteWorldList.size(), 100u);
}

TEST_F(Popups, AnEntryOpensItsScreen) {
    Open(Screen::OptionsMenuUI);
    Tap("MidGroup/RecipeBookButton");
    EXPECT_EQ(root->GetTopMostMenuItem(), Screen::RecipeBookUI);
    Press(Key::Escape);
}

TEST_F(Popups, LeavingARunMustBeConfirmed) {
    world->worldName = "NETHERWORLD";
    Open(Screen::OptionsMenuUI);
    Tap("MidGroup/ButtonExitWorld");
    EXPECT_EQ(root->GetTopMostMenuItem(), Screen::BluePopupUI);
    Press(Key::Escape);
    EXPECT_EQ(root->GetTopMostMenuItem(), Screen::OptionsMenuUI);
    EXPECT_THAT(Sent(), Not(HasSubstr("ID='LW'")));
}

// --- Prizes, warnings, money, levels

TEST_F(Popups, PopupsOfOneFrameAllAppear) {
    GenericClaimPopupUI::Show({.item = soil, .positiveAction = Notes("prize;")});
    Ask({.topic = "Leave?", .onYes = Notes("warning;"), .look = Question::Look::Grave, .okTimer = 1});
    Ask({.topic = "Sell?", .onYes = Notes("question;")});
    GenericClaimPopupUI::Show({.item = soil, .positiveAction = Notes("second prize;")});
    Run(1.5f);  // the warning's button is enabled late
    for (int i = 0; i < 4 && !IsBackAtTheGame(); i++) {
        SeeWhatIsAsked();
        Tap(Shows("ActionButton") ? "ActionButton" : "PositiveButton");
        Run(1);
    }
    EXPECT_TRUE(IsBackAtTheGame());
    for (const char* answer : {"prize;", "warning;", "question;", "second prize;"})
        EXPECT_THAT(answers, HasSubstr(answer));
}

TEST_F(Popups, AnAmountOfMoneyIsExactAndCanBeTyped) {
    std::vector<int> chosen;
    const auto ask = [&] {
        AskAmount({.least = 10,
                   .most = 2147483647,
                   .initial = 16777216,
                   .onYes = [&](int amount) { chosen.push_back(amount); },
                   .isMoney = true});
        SeeWhatIsAsked();
    };
    ask();
    Tap("SliderItems/NextButton");
    Tap("BottomItems/PositiveButton");
    for (const char* typed : {"2147483646", "3", "99999999999999999999"}) {
        ask();
        Tap("InputField");
        Input::PutStroke({Key::None, typed});
        Run(0.1f);
        Press(Key::Enter);
        Tap("BottomItems/PositiveButton");
    }
    EXPECT_THAT(chosen, testing::ElementsAre(16777217, 2147483646, 10, 2147483647));
}

TEST_F(Popups, EachLevelIsClaimedOnceByItsOwnCard) {
    record->xpLevel = 4;
    record->lastLevelClaim = 2;
    Sent();
    for (int level = 3; level <= 4; level++) {
        if (level == 3) LevelUpUI::SetLevelUpUIValues(LevelUpUI::LevelUpType::PlayerLevel, 0), Open(Screen::LevelUpUI);
        SeeWhatIsAsked();
        EXPECT_EQ(TextOf("Level/LevelLabel"), std::to_string(level));
        EXPECT_EQ(record->lastLevelClaim, level);
        EXPECT_THAT(Sent(), HasSubstr("ID='XPCl'"));
        Tap("PositiveButton");
        Run(1);
    }
    EXPECT_EQ(ControllerHelper::rootUI->GetTopMostMenuItem(), Screen::PlayerInfoUI) << "it shows the new level";
    EXPECT_THAT(Sent(), Not(HasSubstr("XPCl")));
}

// --- The text entry

TEST_F(Popups, AnEntryKeepsItsTextUntilItIsConfirmed) {
    const auto open = [this](int limit) {
        BrindleInputField::onComplete = [this](const std::string& text) { answers += "done " + text + ";"; };
        BrindleInputField::onCancel = [this](const std::string& text) { answers += "cancel " + text + ";"; };
        BrindleInputField::onClose = [this](const std::string& text) { answers += "close " + text + ";"; };
        BrindleInputField::SetCharacterLimit(limit);
        BrindleInputField::Open();
    };
    open(5);
    Input::PutStroke({Key::None, "Meadows"});
    Run(0.1f);
    TapAt({640, 600});
    EXPECT_TRUE(BrindleInputField::IsOpen());
    EXPECT_FALSE(BrindleInputField::IsFocused());
    Press(Key::Escape);
    EXPECT_TRUE(IsBackAtTheGame()) << "the key only closed the entry";
    open(0);
    BrindleInputField::Close();
    open(4);
    Press(Key::Enter);
    EXPECT_EQ(answers, "cancel Meado;close Meado;done Mead;");
    EXPECT_EQ(BrindleInputField::GetText(), "");
}

TEST_F(Popups, AnAnswerMayOpenTheNextEntry) {
    BrindleInputField::onComplete = [](const std::string&) { BrindleInputField::Open("next", false); };
    BrindleInputField::Open();
    Press(Key::Enter);
    EXPECT_TRUE(BrindleInputField::IsFocused());
    EXPECT_EQ(BrindleInputField::GetText(), "next");
}
