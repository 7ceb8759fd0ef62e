// A new player's first minute. Between two black bars somebody speaks, in turn at the upper left and the lower right;
// then the world comes out of the dark.
#include "client/audio/AudioManager.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/widgets/TypeOut.h"
#include "client/view/NotchBlackBorders.h"
#include "client/world/WorldController.h"
#include "engine/device/Input.h"
#include "engine/device/Window.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutFile.h"
#include "features/tutorial/Pods.h"
#include "features/tutorial/Tutorial.h"
#include "model/config/Device.h"
#include "model/config/Process.h"
#include "model/config/text/TextManager.h"
#include "model/world/World.h"

namespace {
// Each "|" is a short rest.
constexpr const char* passages[][5] = {
    {"CINEMATIC_TEXT_FIRST_PART1", "\n", "CINEMATIC_TEXT_FIRST_PART2"},
    {"CINEMATIC_TEXT_SECOND_PART1", "||||||||||", "CINEMATIC_TEXT_SECOND_PART2", "\n", "CINEMATIC_TEXT_SECOND_PART3"},
    {"CINEMATIC_TEXT_THIRD_PART1", "\n", "CINEMATIC_TEXT_THIRD_PART2", "||||||||||", "CINEMATIC_TEXT_THIRD_PART3"},
    {"CINEMATIC_TEXT_FOURTH_PART1", "||||||||||", "CINEMATIC_TEXT_FOURTH_PART2", "\n", "CINEMATIC_TEXT_FOURTH_PART3"},
    {"CINEMATIC_TEXT_FIFTH_PART1", "||||||||||", "CINEMATIC_TEXT_FIFTH_PART2"}};

std::string Spoken(const char* const (&parts)[5]) {
    std::string text = "\"";
    for (const char* part : parts) {
        if (!part) break;
        const bool isText = part[0] == 'C';
        if (isText && text.size() > 1 && text.back() != '\n') text += ' ';
        text += isText ? Text(part) : part;
    }
    return text + "\"";
}

class IntroFilm : public Component {
public:
    inline static Ref<IntroFilm> current;
    bool isOver = false;

    void Awake() override {
        current = this;
        view = Layouts::Load("TutorialFilm", node);
        skip = BaseMenuUI::FindComponent<Button>(view, "Skip");
        skip->node->rectangle->alpha = 0;
        skip->clicked.Add(this, [this] {
            BaseMenuUI::PlayButtonClick();
            End();
        });
        for (const char* line : {"TopText", "BottomText"}) BaseMenuUI::FindComponent<Label>(view, line)->SetText("");
        Fit();
        StartRoutine(Play());
        StartRoutine(PlayMusic());
    }
    void Update() override;
    void OnDestroy() override { ShowDisplay(true); }

private:
    void Fit() {
        const float scale = Window::Size().y / 1536;
        view->SetLocalScale({scale, scale});
        view->rectangle->SetSize(Window::Size() / scale);
    }
    static void ShowDisplay(bool isShown) {
        if (const GameplayUI* display = ControllerHelper::gameplayUI) display->node->rectangle->alpha = isShown ? 1 : 0;
    }
    Routine Play();
    Routine PlayMusic();
    void End();

    Ref<Node> view;
    Ref<Button> skip;
    float skipIsShownFor = 0;
};

Routine IntroFilm::PlayMusic() {
    constexpr int cinematics = 22;
    co_await Wait::Seconds(1);
    if (!isOver) AudioManager::Tell(&AudioManager::PlayMusic, cinematics);
}

Routine IntroFilm::Play() {
    constexpr double untilTheFirstLetter = 5.6, afterEach = 2.5;
    co_await Wait::Seconds(untilTheFirstLetter);
    for (int i = 0; i < int(std::size(passages)); i++) {
        Label* line = BaseMenuUI::FindComponent<Label>(view, i % 2 == 0 ? "TopText" : "BottomText");
        TypeOut(line, Spoken(passages[i]), true);
        line->isTouchTarget = false;
        while (IsTypingOut(line)) {
            co_await Wait::NextFrame();
        }
        co_await Wait::Seconds(afterEach);
        line->SetText("");
    }
    AudioManager::Play(SoundType::CinematicsEnd);
    co_await Wait::Seconds(1);
    End();
}

// A touch brings the button for a while.
void IntroFilm::Update() {
    if (isOver) return;
    ShowDisplay(false);
    Fit();
    if (!Input::Touches().empty()) skipIsShownFor = 3;
    skipIsShownFor -= Clock::deltaTime;
    float& alpha = skip->node->rectangle->alpha;
    alpha = std::clamp(alpha + (skipIsShownFor > 0 ? 2 : -1) * Clock::deltaTime, 0.0f, 1.0f);
}

void IntroFilm::End() {
    constexpr float untilMusic = 1.5f, untilGone = 2, outOfTheDark = 5;
    if (std::exchange(isOver, true)) return;
    StopAllRoutines();
    view->SetActive(false);
    ShowDisplay(true);
    AudioManager::Tell(&AudioManager::FadeOutMusic);
    StaticPlayer::playerData->ChangeTutorialState(TutorialState::TutorialPhase1, false);
    TutorialAnalytics::Record(TutorialAnalytics::Step::CinematicsEnd);
    CallLater(untilMusic, [] {
        if (WorldController* controller = ControllerHelper::worldController)
            controller->PlayMusic(controller->world->musicIndex);
    });
    CallLater(untilGone, [this] { Destroy(node); });
    RootUI* root = ControllerHelper::rootUI;
    if (!root) return;
    if (ConfigData::useGameplayUIOffset && root->GetNotchBlackBorders()) root->GetNotchBlackBorders()->ShowWithColor();
    if (const GameplayUI* display = ControllerHelper::gameplayUI) {
        root->ShowTutorialBlackVeil(display->node, 0, 1);
        root->HideTutorialBlackVeil(outOfTheDark);
    }
}
}  // namespace

void Tutorial::InstantiateIntroCinematics() {
    constexpr int aboveAllScreens = 6;
    if (!IntroFilm::current) Canvas::Create("FilmCanvas", aboveAllScreens)->node->AddComponent<IntroFilm>();
}
bool Pods::IsFilmRunning() { return IntroFilm::current && !IntroFilm::current->isOver; }
