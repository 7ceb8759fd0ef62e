// Every screen, without naming them. After a No or a refusal it is as it was before, and nothing is paid or gone. After
// a good answer it shows what has changed, and both sides hold the same. What was done in it is over when it closes:
// the second opening shows what the first did.
#include <set>

#include "app/script/ScreenSample.h"
#include "base/Random.h"
#include "base/Text.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/NetworkClient.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/items/PlacedItemUI.h"
#include "client/ui/widgets/DropDown.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "features/events/Events.h"
#include "model/data/Recipes.h"
#include "model/player/InventoryDataFactory.h"
#include "model/requests/Message.h"
#include "tests/client/ServedStage.h"
#include "tests/client/Shown.h"
#include "tests/support/Alone.h"

namespace {
// What is meant to be different: at the next opening, after a good answer, or also after a No. An empty text stands for
// the whole screen.
enum When : std::uint8_t { NextTime, Answered, Always };
const struct {
    Screen screen;
    When when;
    const char *what, *why;
} exceptions[] = {
    {Screen::ArchaeologyGameUI, Always, "/PositiveButton", "it waits for what the server deals"},
    {Screen::ArchaeologyGameUI, Answered, "", "the game is on"},
    {Screen::AuctionHouseUI, Answered, "", "it opens where the player has searched last"},
    {Screen::DailyBonusUI, NextTime, "/Slots/", "the prize that was lit lies over its neighbours"},
    {Screen::FishingTournamentUI, NextTime, "", "it opens on the page that was read last"},
    {Screen::ItemInfoUI, NextTime, "", "it opens on the tab that was read last"},
    {Screen::ItemReplicatorUI, Answered, "/List/", "recipes keep their order while one looks at them"},
    {Screen::PersonalClanStatsUI, Always, "/New", "what was looked at isn't new"},
    {Screen::PlayerListsUI, NextTime, "", "it opens on the tab that was read last"},
    {Screen::RecipeBookUI, NextTime, "", "it opens on the page that was read last"},
    {Screen::TheBestSetUI, NextTime, "", "who takes part does so until the contest ends"},
};

// Settings stay; whoever comes back to life stands elsewhere.
constexpr Screen leftOut[] = {Screen::SettingsUI, Screen::RespawnPopupUI};

class FreshScreens : public ServedStage {
protected:
    Screen screen = Screen::None;
    std::string sample;

    // Until nothing grows or shrinks any more.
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
            if (std::ranges::none_of(exceptions, isMeant)) look += line + "\n";
        }
        return look;
    }

    // All that is on its way to the server; its names.
    static std::string Refuse() {
        std::string names;
        const BSONObject batch = SimpleBSON::Load(OutgoingMessages::TurnMessagesToBytesAndConsumeThem());
        for (int i = 0; i < batch["mc"].int32Value(); i++) {
            const std::string id = batch["m" + std::to_string(i)]["ID"].stringValue();
            BSONObject answer;
            answer.Set("m0", Message(id).Add("S", false).Document());
            answer.Set("mc", 1);
            NetworkClient::HandleMessages(answer);
            if (id != "ST") names += " " + id;  // the client sets its clock now and then
        }
        return names;
    }

    bool Open() const {
        Random::Seed(1);
        if (const auto tell = ScreenSample::Find(screen, sample)) tell();
        if (!dynamic_cast<PlacedItemUI*>(Menu(screen))) ControllerHelper::rootUI->Open(screen);
        Wait();
        Wait();
        Refuse();  // what it asks for stays unknown
        Engine::RunFrame(0.2f);
        return IsOpen();
    }
    static void CloseAll() {
        LoadingScreenController::HideLoading();
        if (Top() != Screen::GameplayUI) Menu(Top())->HardwareBackButtonPressed();
        for (int i = 0; i < 8; i++) {
            Wait();  // another may follow
            if (Top() != Screen::GameplayUI)
                ControllerHelper::rootUI->Close(Top());
            else if (i > 0)
                return;
        }
    }

    // One button of each kind. Of a list's rows it is the second one's, for the first is often chosen already.
    static void CollectButtons(const Node& piece, const std::string& path, std::map<std::string, Ref<Button>>& found) {
        if (!piece.IsActive()) return;
        if (auto* button = piece.GetComponent<Button>(); button && button->interactable) found[path] = button;
        int rows = piece.GetComponent<Rows>() ? 2 : std::numeric_limits<int>::max();
        for (const auto& child : piece.Children())
            if (rows > 0 && child->IsActive()) {
                rows--;
                const std::string kind = child->name.substr(0, child->name.find_last_not_of("0123456789") + 1);
                CollectButtons(*child, path + "/" + kind, found);
            }
    }
    // Whatever is asked meanwhile gets that answer.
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

    enum class Way : std::uint8_t {
        No,
        Refused,
        Answered
    };  // what becomes of a press: the player or the server decides
    // Whether there is something to decide in the next way.
    bool Press(Button& button, Way way) {
        LoadingScreenController::HideLoading();  // no way out of the world was taken
        const std::string look = Look(Always), record = RecordOf(*me), ownLook = Shown(*button.node);
        const Ref<Button> pressed = &button;
        if (way == Way::Answered) TellServer();
        button.clicked.Call();
        Engine::RunFrame(0.2f);
        DropDown::CloseOpenOne();
        const bool isChoice = pressed && Shown(*pressed->node) != ownLook, isAsked = IsAsked();
        AnswerQuestions(way == Way::No ? "NegativeButton" : "PositiveButton");
        const std::string sent = way == Way::Answered ? Exchange() : Refuse();
        if (!isAsked && sent.empty()) return false;
        Engine::RunFrame(0.2f);
        AnswerQuestions("NegativeButton");
        SCOPED_TRACE(sent);
        if (way == Way::Answered) {
            CompareBothSides();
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
    void PressAll() {
        std::map<std::string, Ref<Button>> buttons;
        CollectButtons(*Menu(screen)->node, "", buttons);
        for (const auto& [path, button] : buttons)
            for (const Way way : {Way::No, Way::Refused, Way::Answered}) {
                SCOPED_TRACE(fmt::format("{}, way {}", path, int(way)));
                if (!IsOpen()) {
                    CloseAll();
                    if (!Open()) return;
                }
                if (!button || !button->node->IsActive() || !button->interactable || !Press(*button, way)) break;
            }
    }
    // Typed and moved, but never confirmed.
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

TEST_F(FreshScreens, DISABLED_InOneGo) {
    Enter(480, 270);  // small pictures are drawn soon
    Connect();
    Camera::Main()->SetEnabled(false);  // only the screens matter
    using enum BlockType;
    ArchaeologyGameUI::fossilIk = InventoryKey(FossilPuzzle);
    // A button that sleeps is no test: there is enough of all that the machines take.
    std::set<BlockType> things;
    for (const BlockType type : {FossilPuzzle, SoilBlock, HatCapBlue, LockWorld, ShardGreen, FishTunaLarge,
                                 MiningGemSapphireLarge, FishingRodBambooBasic, WeaponPickaxeCrappy})
        things.insert(type);
    for (const auto* recipes : {&FishingRodUpgrades::fishingRodUpgrades, &MiningPickaxeUpgrades::miningPickaxeUpgrades,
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
    int count = 0;
    for (const Screen each : Screens::BuiltOnes())
        for (const std::string& name : ScreenSample::NamesOf(each)) {
            screen = each, sample = name;
            SCOPED_TRACE(fmt::format("{} {}", NameOf(screen), sample));
            const auto* menu = dynamic_cast<PopupMenuUI*>(ControllerHelper::rootUI->GenerateMenu(screen));
            if (!menu || !menu->IsPartOfMenuStack() || std::ranges::find(leftOut, screen) != std::end(leftOut))
                continue;
            ASSERT_TRUE(Open());
            const std::string first = Look(NextTime);
            const ByteArray record = SimpleBSON::Dump(me->GetAsBSON()).value();
            PressAll();
            LeaveTraces();
            CloseAll();
            me->InitFromBBSONBinary(record, false);
            ASSERT_TRUE(Open());
            EXPECT_EQ(Difference(first, Look(NextTime)), "") << "the second opening";
            CloseAll();
            DestroyNow(Menu(screen)->node);
            count++;
        }
    EXPECT_GT(count, 100);
}

TEST(AllScreens, ShowWhatIsSoAfterEachAnswerAndAtTheNextOpening) { RunAlone("FreshScreens.*"); }
