// Resizing the window or turning a phone loses nothing: on every screen, in a world and in the main menu, selections,
// typed text and scroll positions stay, and each button is where it was. A screen that closes opens again as it would
// have without the change.
#include "app/script/ScreenSample.h"
#include "base/Random.h"
#include "base/Text.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/startup/LoadingScreen.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/items/PlacedItemUI.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/mainmenu/MainMenuPage.h"
#include "client/ui/widgets/DropDown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "tests/client/ServedStage.h"
#include "tests/client/Shown.h"
#include "tests/support/Alone.h"

namespace {
const struct {
    Screen screen;
    const char *what, *why;
} exceptions[] = {
    {Screen::ActionPopupUI, "", "it closes: what it stands beside moves away"},
    {Screen::AdminToolsReportsDisplaySystemUI, "/Reports/", "the server answers staff only"},
    {Screen::DailyBonusUI, "/Selected", "the light goes round"},
    {Screen::MainMenuShop, "/Middle: seeds/", "it has grown"},
    {Screen::MainMenuWorldsSubMenuActiveWorlds, "/Planet: ", "planets have any colour"},
    {Screen::MainMenuWorldsSubMenuRecentlyVisited, "/Planet: ", "planets have any colour"},
    {Screen::PetInfoUI, "/Glow: ", "it pulses, and can just be gone"},
    {Screen::TutorialBotMenuUI, "/Figure: ", "it makes faces"},
};

// Settings are kept anyway, players are moved when they come back to life, and the last two are opened by another
// screen.
constexpr Screen leftOut[] = {Screen::SettingsUI, Screen::RespawnPopupUI, Screen::SliderUIForBanDuration,
                              Screen::SliderUIForReportTime};

class AnotherWindow : public ServedStage {
protected:
    Screen screen = Screen::None;
    std::string sample;

    static void Wait(int frames = 6) {
        for (int i = 0; i < frames; i++) Engine::RunFrame(0.12f);
    }
    BaseMenuUI* Made() const {
        RootUI* root = ControllerHelper::rootUI;
        return root ? root->GenerateMenu(screen) : MainMenuLogic::GetInstance()->GetMenu(screen);
    }
    static Screen Front() {
        if (ControllerHelper::rootUI) return Top();
        const std::vector<BaseMenuUI*> open = MainMenuLogic::GetInstance()->OpenPopups();
        return open.empty() ? MainMenuLogic::GetInstance()->GetCurrentMenu() : open.back()->screen;
    }
    bool IsOpen() const { return Front() == screen && Made()->tweenState == MenuTweenState::Visible; }
    void Answer() {
        Exchange();
        LoadingScreenController::HideLoading();
        Wait(3);
    }
    bool Open() {
        CloseAll();
        Random::Seed(1);
        if (const auto tell = ScreenSample::Find(screen, sample)) tell();
        MainMenuLogic* menu = MainMenuLogic::GetInstance();
        if (ControllerHelper::rootUI) {
            if (!dynamic_cast<PlacedItemUI*>(Made())) ControllerHelper::rootUI->Open(screen);
        } else if (dynamic_cast<MainMenuPage*>(Made())) {
            menu->ChangeToMenu(screen);
            Wait();
        } else if (Made()->tweenState == MenuTweenState::Hidden) {
            menu->ShowPopup(screen);
        }
        Wait();
        Answer();
        return IsOpen();
    }
    void CloseAll() const {
        LoadingScreenController::HideLoading();
        for (int i = 0; i < 8 && Front() != Screen::GameplayUI; i++) {
            RootUI* root = ControllerHelper::rootUI;
            if (!root && MainMenuLogic::GetInstance()->OpenPopups().empty()) return;
            root ? root->Close(Front()) : MainMenuLogic::GetInstance()->HidePopup(Front());
            Wait();
        }
    }

    std::string Look() const {
        std::vector<std::string> look = Split(Shown(*Made()->node), '\n');
        for (std::string& line : look) line = WithoutTimes(line);
        const auto note = [&look](const Component& piece, Vector2 place) {
            look.push_back(fmt::format("{} at {:.1f} {:.1f}", piece.node->name, place.x, place.y));
        };
        for (const ScrollView* list : Made()->node->GetComponentsInChildren<ScrollView>())
            note(*list, list->NormalizedPosition());
        for (const Button* each : Made()->node->GetComponentsInChildren<Button>())
            note(*each, each->node->rectangle->OnScreen().Center() / 40);
        std::erase_if(look, [this](const std::string& line) {
            return std::ranges::any_of(
                exceptions, [&](const auto& each) { return each.screen == screen && Contains(line, each.what); });
        });
        std::ranges::sort(look);
        return Join(look, "\n");
    }
    void Press(const std::string& path) {
        const auto buttons = AwakeButtons(*Made()->node);
        if (const auto button = buttons.find(path); button != buttons.end()) button->second->clicked.Call();
        Wait(3);
        DropDown::CloseOpenOne();
        if (IsOpen()) Answer();
    }
    void ChangeWindow() {
        for (const Vector2i size : {Vector2i{512, 288}, {480, 270}}) {  // the same lists have to be scrolled in both
            Window::Resize(size.x, size.y);
            Wait(12);
            Answer();
        }
    }
    void Compare(const std::string& what) {
        std::string before;
        for (int i = 0; i < 5 && before != Look(); i++) {  // until nothing moves any longer
            before = Look();
            Wait(18);
        }
        if (before != Look()) return;
        ChangeWindow();
        EXPECT_EQ(Difference(before, Look()), "") << what;
    }
    void TryAll() {
        SCOPED_TRACE(fmt::format("{} {}", NameOf(screen), sample));
        if (!Open()) return;
        opened++;
        for (auto* field : Made()->node->GetComponentsInChildren<InputField>()) field->SetText("12", true);
        for (auto* slider : Made()->node->GetComponentsInChildren<Slider>()) slider->SetValue(slider->Highest());
        for (auto* list : Made()->node->GetComponentsInChildren<ScrollView>())
            list->SetNormalizedPosition({0.5f, 0.5f});
        Compare("typed, moved and scrolled");
        std::string choice;
        for (const auto& [path, first] : AwakeButtons(*Made()->node)) {
            if (!IsOpen() && !Open()) break;
            const std::string look = Look();
            Press(path);
            if (!IsOpen() || Look() == look) continue;
            Compare(path);
            choice = path;
        }
        if (!ControllerHelper::rootUI || !Open()) return;
        Press(choice);
        Open();
        const std::string again = Look();
        CloseAll();
        ChangeWindow();
        Open();
        EXPECT_EQ(Difference(again, Look()), "") << "opened again after " << choice;
    }
    int opened = 0;
};
}  // namespace

TEST_F(AnotherWindow, DISABLED_LosesNothing) {
    Enter(480, 270);
    Connect();
    LoadingScreen::Create();
    const ByteArray record = SimpleBSON::Dump(me->GetAsBSON()).value();
    for (const bool isInWorld : {true, false}) {
        if (!isInWorld) Scenes::Load(SceneLoader::mainMenuSceneName);
        Wait(20);
        for (const Screen each : Screens::All())
            for (const std::string& name : ScreenSample::NamesOf(each)) {
                screen = each, sample = name;
                if (std::ranges::find(leftOut, each) != std::end(leftOut)) continue;
                const BaseMenuUI* made = Made();
                const bool isPopup = dynamic_cast<const PopupMenuUI*>(made) && made->IsPartOfMenuStack();
                if (!isPopup && (isInWorld || !dynamic_cast<const MainMenuPage*>(made))) continue;
                me->InitFromBBSONBinary(record, false);
                me->gems = me->bc = 1'000'000;
                if (isInWorld) TellServer();
                TryAll();
            }
    }
    EXPECT_GT(opened, 200);
}

TEST(AllScreens, NothingIsLostInAnotherWindow) { RunAlone("AnotherWindow.*"); }
