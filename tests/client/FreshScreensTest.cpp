// Tests every screen in the same way. After a No or a refusal it looks as before, and nothing is paid or lost. After a
// successful answer it shows what has changed, and client and server agree. Closing it ends everything that was done in
// it: the second opening looks like the first.
#include <set>

#include "app/script/ScreenSample.h"
#include "base/Random.h"
#include "base/Text.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/NetworkClient.h"
#include "client/session/startup/LoadingScreen.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/items/PlacedItemUI.h"
#include "client/ui/widgets/DropDown.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "features/events/Events.h"
#include "model/config/text/TextManager.h"
#include "model/data/Recipes.h"
#include "model/player/InventoryDataFactory.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/Hear.h"
#include "tests/client/ServedStage.h"
#include "tests/client/Shown.h"
#include "tests/support/Alone.h"
#include "tests/support/Contradictions.h"

namespace {
// Differences that are intended: while the screen is open, at the next opening, after a successful answer, or even
// after a No. An empty text stands for the whole screen.
enum When : std::uint8_t { Meanwhile, NextTime, Answered, Always };
const struct {
    Screen screen;
    When when;
    const char *what, *why;
} exceptions[] = {
    {Screen::ArchaeologyGameUI, Always, "/PositiveButton", "it waits for what the server deals"},
    {Screen::ArchaeologyGameUI, Answered, "", "the game is on"},
    {Screen::AuctionHouseUI, Answered, "", "it opens where the player has searched last"},
    {Screen::BluePopupUI, Meanwhile, "/PositiveText", "it counts the seconds"},
    {Screen::DailyBonusUI, NextTime, "/Slots/", "the prize that was lit lies over its neighbours"},
    {Screen::FishingTournamentUI, NextTime, "", "it opens on the page that was read last"},
    {Screen::ItemInfoUI, Always, "", "its arrows ask for the next item's prices, when that tab was read last"},
    {Screen::ItemReplicatorUI, Answered, "/List/", "recipes keep their order while one looks at them"},
    {Screen::PerksUI, Meanwhile, "", "places open at the next opening"},
    {Screen::PersonalClanStatsUI, Meanwhile, "", "it shows who one was"},
    {Screen::PersonalClanStatsUI, Always, "/New", "what was looked at isn't new"},
    {Screen::PlayerInfoLiteUI, Meanwhile, "", "it shows who one was"},
    {Screen::PlayerInfoUI, Meanwhile, "", "it shows who one was"},
    {Screen::PlayerListsUI, NextTime, "", "it opens on the tab that was read last"},
    {Screen::RecipeBookUI, NextTime, "", "it opens on the page that was read last"},
    {Screen::TheBestSetUI, NextTime, "", "who takes part does so until the contest ends"},
    {Screen::WorldGenerationPopupUI, Meanwhile, "", "in the main menu nobody earns or pays"},
    {Screen::WorldRandomEventRewardClaimUI, Meanwhile, "/HeaderImage", "it moves"},
};

// Settings are kept anyway, and players are moved when they come back to life.
constexpr Screen leftOut[] = {Screen::SettingsUI, Screen::RespawnPopupUI};

class FreshScreens : public ServedStage {
protected:
    Screen screen = Screen::None;
    std::string sample;

    void EnterWithAll() {
        Enter(480, 270);  // small pictures are drawn faster
        Connect();
        Camera::Main()->SetEnabled(false);  // only the screens matter
        LoadingScreen::Create();
        using enum BlockType;
        ArchaeologyGameUI::fossilIk = InventoryKey(FossilPuzzle);
        // Enough of everything that the machines take, as disabled buttons can't be tested.
        std::set<BlockType> things;
        for (const BlockType type : {FossilPuzzle, SoilBlock, HatCapBlue, LockWorld, ShardGreen, FishTunaLarge,
                                     MiningGemSapphireLarge, FishingRodBambooBasic, WeaponPickaxeCrappy})
            things.insert(type);
        for (const auto* recipes :
             {&FishingRodUpgrades::fishingRodUpgrades, &MiningPickaxeUpgrades::miningPickaxeUpgrades,
              &FishingGears::fishingGears, &MiningGears::miningGears})
            for (const auto& [made, recipe] : *recipes)
                for (const RequiredIngredient& each : recipe.requiredIngredients) things.insert(each.blockType);
        for (const auto& [made, food] : FamiliarFoodDatas::familiarFoods)
            for (const RequiredItem& each : food.itemRequirements) things.insert(each.itemType.blockType);
        for (const auto& [made, potion] : PotionDatas::potions)
            for (const RequiredItem& each : potion.itemRequirements) things.insert(each.itemType.blockType);
        for (const BlockType type : things)
            if (type != None)
                me->AddItemToInventory(InventoryKey(type), 50, InventoryDataFactory::SpawnDataClassForEnum(type));
        me->gems = me->bc = 1'000'000;
    }
    bool IsTested() const {
        const auto* menu = dynamic_cast<PopupMenuUI*>(ControllerHelper::rootUI->GenerateMenu(screen));
        return menu && menu->IsPartOfMenuStack() && std::ranges::find(leftOut, screen) == std::end(leftOut);
    }

    // Runs until all animations have ended.
    static void Wait() {
        const RootUI& root = *ControllerHelper::rootUI;
        Engine::RunFrame(0.2f);
        for (int i = 0; i < 8 && (root.IsMenuAnimating(Top()) || root.IsAnyBlackVeilTweening()); i++)
            Engine::RunFrame(0.2f);
    }
    static BaseMenuUI* Menu(Screen of) { return ControllerHelper::rootUI->GetMenufromCache(of); }
    bool IsOpen() const { return Top() == screen && Menu(screen)->tweenState == MenuTweenState::Visible; }
    bool IsAsked() const { return Top() != screen && Top() != Screen::GameplayUI; }

    std::string Look(When when) const {
        std::string look;
        for (const std::string& line : Split(Shown(*Menu(screen)->node), '\n')) {
            const auto isMeant = [&](const auto& each) {
                return each.screen == screen && each.when >= when && Contains(line, each.what);
            };
            if (std::ranges::none_of(exceptions, isMeant)) look += WithoutTimes(line) + "\n";
        }
        return look;
    }

    // Refuses all requests that are waiting for the server, and returns their names.
    static std::string Refuse() {
        return Refuse(SimpleBSON::Load(OutgoingMessages::TurnMessagesToBytesAndConsumeThem()));
    }
    static std::string Refuse(const BSONObject& batch) {
        std::string names;
        for (int i = 0; i < batch["mc"].int32Value(); i++) {
            const std::string id = batch["m" + std::to_string(i)]["ID"].stringValue();
            Hear(Message(id).Add("S", false));
            if (id != "ST" && id != "GFLi") names += " " + id;  // the client sends these from time to time
        }
        return names;
    }

    bool Open() const {
        Random::Seed(1);
        if (const auto tell = ScreenSample::Find(screen, sample)) tell();
        if (!dynamic_cast<PlacedItemUI*>(Menu(screen))) ControllerHelper::rootUI->Open(screen);
        Wait();
        Wait();
        Refuse();  // its requests stay unanswered
        Engine::RunFrame(0.2f);
        return IsOpen();
    }
    static void CloseAll() {
        LoadingScreenController::HideLoading();
        if (Top() != Screen::GameplayUI) Menu(Top())->HardwareBackButtonPressed();
        for (int i = 0; i < 8; i++) {
            Wait();  // another screen may follow
            if (Top() != Screen::GameplayUI)
                ControllerHelper::rootUI->Close(Top());
            else if (i > 0)
                return;
        }
    }

    // Gives the same answer to all questions that open.
    void AnswerQuestions(const char* button) const {
        for (int i = 0; i < 3 && IsAsked(); i++) {
            const Screen question = Top();
            Wait();
            const Node* piece = Menu(question)->node->Find(button);
            auto* answer = piece && piece->IsActive() ? piece->GetComponent<Button>() : nullptr;
            answer && answer->interactable ? answer->clicked.Call() : Menu(question)->HardwareBackButtonPressed();
            Wait();
            if (Top() == question) ControllerHelper::rootUI->Close(question), Wait();
        }
    }

    // How a press is answered: by the player or by the server. Late means after a long silence, and twice.
    enum class Way : std::uint8_t { No, Refused, Late, Answered };
    std::string refused;  // the requests sent that time
    // The server is silent until the client has given up, which must end the waiting. Then it refuses twice.
    std::string RefuseLate(const std::string& look) const {
        const BSONObject batch = SimpleBSON::Load(OutgoingMessages::TurnMessagesToBytesAndConsumeThem());
        if (batch["mc"].int32Value() == 0) return "";
        constexpr int longestSilence = 20;  // seconds
        for (int i = 0; i < longestSilence; i++) Engine::RunFrame(1);
        AnswerQuestions("NegativeButton");  // closes the message about it
        EXPECT_FALSE(LoadingScreenController::IsLoading()) << "it waits forever";
        const std::string now = IsOpen() && !look.empty() ? Look(Always) : look;
        if (!Contains(now, Text("CONNECTION_LOST"))) {  // shown instead of a list
            EXPECT_EQ(Difference(look, now), "") << "without an answer";
        }
        Refuse(batch);
        return Refuse(batch);
    }
    // Returns whether it makes sense to try the next way.
    bool Press(Button& button, Way way) {
        LoadingScreenController::HideLoading();  // the way out of the world has no answer here
        const std::string look = Look(Always), record = RecordOf(*me), ownLook = Shown(*button.node);
        const std::set<std::string> known = ContradictionsIn(*me);
        const Ref<Button> pressed = &button;
        if (way == Way::Answered) TellServer();
        button.clicked.Call();
        Engine::RunFrame(0.2f);
        DropDown::CloseOpenOne();
        const bool isChoice = pressed && Shown(*pressed->node) != ownLook, isAsked = IsAsked();
        AnswerQuestions(way == Way::No ? "NegativeButton" : "PositiveButton");
        const std::string sent = way == Way::Answered ? Exchange()
                                 : way == Way::Late   ? RefuseLate(isChoice ? "" : look)
                                                      : Refuse();
        if (!isAsked && sent.empty()) return false;
        Engine::RunFrame(0.2f);
        if (!Contains(sent, "TTjW")) {  // this leaves the world
            EXPECT_FALSE(LoadingScreenController::IsLoading()) << "waits on after " << sent;
        }
        LoadingScreenController::HideLoading();
        if (way == Way::Refused) refused = sent;
        if (way == Way::Answered && !refused.empty()) {
            EXPECT_EQ(sent, refused) << "asks something else after a refusal";
        }
        AnswerQuestions("NegativeButton");
        SCOPED_TRACE(sent);
        if (way == Way::Answered) {
            CompareBothSides();
            for (const std::string& each : ContradictionsIn(*me)) EXPECT_TRUE(known.contains(each)) << each;
            if (IsOpen() && !isChoice) CompareWithNewOne();
        } else if (!isChoice) {
            EXPECT_EQ(Difference(record, RecordOf(*me)), "");
            if (IsOpen()) {
                EXPECT_EQ(Difference(look, Look(Always)), "");
            }
        }
        return way == Way::No || !sent.empty();
    }
    void CompareBothSides() {
        std::string difference;
        for (int i = 0; i < 60; i++) {  // a wheel turns before it pays
            difference = Difference(RecordOf(*me), RecordOf(AtServer()));
            if (difference.empty()) return;
            Engine::RunFrame(0.2f);
            Exchange();
        }
        ADD_FAILURE() << "client and server:" << difference;
    }
    void CompareWithNewOne() {
        const std::string look = Look(Answered);
        Menu(screen)->DoVisualRefresh();
        Exchange();
        Engine::RunFrame(0.2f);
        EXPECT_EQ(Difference(look, Look(Answered)), "") << "opened now";
    }
    // If something changes while it is open, the screen must look as if it was opened afterwards.
    void Follow(const char* change, const std::function<void()>& make) {
        SCOPED_TRACE(change);
        const auto refreshed = [&] {
            Random::Seed(1);
            Menu(screen)->DoVisualRefresh();
            Refuse();
            Engine::RunFrame(0.2f);
            return Look(Meanwhile);
        };
        for (int i = 0; i < 5; i++) Engine::RunFrame(0.2f);  // until it has settled
        const std::string still = refreshed();
        for (int i = 0; i < 6; i++) {
            Engine::RunFrame(0.2f);
            if (Look(Meanwhile) != still) return;  // it is animated
        }
        if (refreshed() != still) return;  // it shows something random
        make();
        Engine::RunFrame(0.2f);
        const std::string look = Look(Meanwhile);
        EXPECT_EQ(Difference(look, refreshed()), "") << "opened afterwards";
    }
    void FollowThePurse() {
        Follow("gems and coins go, experience comes", [&] {
            Hear(Message("RG").Add("Amt", me->gems));
            Hear(Message("RBC").Add("Amt", me->bc));
            Hear(Message("XP").Add("Amt", 700));
        });
    }
    void FollowTheBag() {
        Follow("one of each thing is left", [&] {
            for (const InventoryKey& key : me->GetInventoryAsOrderedByInventoryItemType())
                if (const int held = me->GetCount(key); held > 1) me->RemoveItemsFromInventory(key, held - 1);
        });
    }
    void PressAll(const ByteArray& record) {
        const auto buttons = AwakeButtons(*Menu(screen)->node);
        std::map<std::string, int> prices;
        for (const auto& [path, button] : buttons)
            for (const Way way : {Way::No, Way::Refused, Way::Late, Way::Answered}) {
                SCOPED_TRACE(fmt::format("{}, way {}", path, int(way)));
                if (!IsOpen()) {
                    CloseAll();
                    if (!Open()) return;
                }
                if (!button || !button->node->IsActive() || !button->interactable) break;
                const int gems = me->gems;
                if (way == Way::No) refused.clear();
                if (!Press(*button, way)) break;
                if (way == Way::Answered && AtServer().gems < gems) prices[path] = gems - AtServer().gems;
            }
        for (const auto& [path, price] : prices) {
            SCOPED_TRACE(fmt::format("{} for {} gems", path, price));
            const int left = PressWith(price, path, record);
            if (left > 0) continue;  // now the price is lower
            EXPECT_EQ(left, 0) << "with exactly the price";
            EXPECT_EQ(PressWith(price - 1, path, record), price - 1) << "with one gem less";
        }
        if (!prices.empty()) PressEnter(record);
    }
    // The Enter key may confirm popups, but never a payment.
    void PressEnter(const ByteArray& record) {
        CloseAll();
        me->InitFromBBSONBinary(record, false);
        if (!Open()) return;
        TellServer();
        const int gems = AtServer().gems, coins = AtServer().bc;
        ServedStage::Press(Key::Enter);
        Wait();
        Exchange();
        EXPECT_TRUE(AtServer().gems >= gems && AtServer().bc >= coins) << "Enter has paid";
        CloseAll();
    }
    // Returns how many gems are left.
    int PressWith(int gems, const std::string& path, const ByteArray& record) {
        CloseAll();
        me->InitFromBBSONBinary(record, false);
        me->gems = gems;
        if (!Open()) return -1;
        const auto buttons = AwakeButtons(*Menu(screen)->node);
        refused.clear();
        if (buttons.contains(path)) Press(*buttons.at(path), Way::Answered);
        return me->gems;
    }
    // Types and moves things without confirming.
    void LeaveTraces() const {
        if (!IsOpen()) {
            CloseAll();
            if (!Open()) return;
        }
        for (auto* field : Menu(screen)->node->GetComponentsInChildren<InputField>()) field->SetText("12");
        for (auto* slider : Menu(screen)->node->GetComponentsInChildren<Slider>()) slider->SetValue(slider->Highest());
        Engine::RunFrame(0.2f);
    }
};
}  // namespace

TEST_F(FreshScreens, DISABLED_EachScreen) {
    EnterWithAll();
    int count = 0;
    for (const Screen each : Screens::All())
        for (const std::string& name : ScreenSample::NamesOf(each)) {
            screen = each, sample = name;
            SCOPED_TRACE(fmt::format("{} {}", NameOf(screen), sample));
            if (!IsTested()) continue;
            ASSERT_TRUE(Open());
            const std::string first = Look(NextTime);
            if (const Node* title = Menu(screen)->node->Find("HeaderText"); title && title->IsActive()) {
                Tap(title);
                Wait();
                EXPECT_TRUE(IsOpen()) << "after a tap on its title";
                if (!IsOpen()) Open();
            }
            const ByteArray record = SimpleBSON::Dump(me->GetAsBSON()).value();
            PressAll(record);
            LeaveTraces();
            CloseAll();
            me->InitFromBBSONBinary(record, false);
            ASSERT_TRUE(Open());
            EXPECT_EQ(Difference(first, Look(NextTime)), "") << "the second opening";
            FollowThePurse();
            FollowTheBag();
            CloseAll();
            DestroyNow(Menu(screen)->node);
            me->InitFromBBSONBinary(record, false);
            count++;
        }
    EXPECT_GT(count, 100);
}

TEST(AllScreens, ShowTheLatestStateAfterEachAnswerAndAtTheNextOpening) { RunAlone("FreshScreens.*"); }
