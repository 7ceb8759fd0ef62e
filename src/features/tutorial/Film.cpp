// A new player's first minute. Between two black bars a narrator tells how worlds began, with pictures; then the first
// room appears out of white light.
#include "client/audio/AudioManager.h"
#include "client/services/analytics/TutorialAnalytics.h"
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
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutFile.h"
#include "features/tutorial/FilmPicture.h"
#include "features/tutorial/Pods.h"
#include "features/tutorial/Tutorial.h"
#include "model/config/Device.h"
#include "model/config/Process.h"
#include "model/config/text/TextManager.h"
#include "model/world/World.h"

namespace {
constexpr const char* rest = "||||||||||";
constexpr const char* passages[][6] = {
    {"CINEMATIC_TEXT_FIRST_PART1", "\n", "CINEMATIC_TEXT_FIRST_PART2"},
    {"CINEMATIC_TEXT_SECOND_PART1", rest, "CINEMATIC_TEXT_SECOND_PART2", "\n", "CINEMATIC_TEXT_SECOND_PART3"},
    {"CINEMATIC_TEXT_THIRD_PART1", "\n", "CINEMATIC_TEXT_THIRD_PART2", rest, "\n", "CINEMATIC_TEXT_THIRD_PART3"},
    {"CINEMATIC_TEXT_FOURTH_PART1", rest, rest, "CINEMATIC_TEXT_FOURTH_PART2", "\n", "CINEMATIC_TEXT_FOURTH_PART3"},
    {"CINEMATIC_TEXT_FIFTH_PART1", rest, "CINEMATIC_TEXT_FIFTH_PART2"}};

std::string Spoken(const char* const (&parts)[6]) {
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
            End(false);
        });
        for (const char* line : {"TopText", "BottomText"}) BaseMenuUI::FindComponent<Label>(view, line)->SetText("");
        picture = CreatePiece("Picture", node)->AddComponent<FilmPicture>();
        picture->GetRectangle()->Fill();
        picture->node->SetSiblingIndex(0);
        picture->isTouchTarget = true;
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
    void End(bool isTold);

    Ref<Node> view;
    Ref<FilmPicture> picture;
    Ref<Button> skip;
    float skipIsShownFor = 0;
};

Routine IntroFilm::PlayMusic() {
    constexpr int cinematics = 22;
    co_await Wait::Seconds(1);
    if (!isOver) AudioManager::Tell(&AudioManager::PlayMusic, cinematics);
}

Routine IntroFilm::Play() {
    constexpr double untilTheFirstLetter = 1, afterEach = 2, atTheEnd = 1;
    picture->Show(0, 0);
    co_await Wait::Seconds(untilTheFirstLetter);
    for (int i = 0; i < int(std::size(passages)); i++) {
        Label* line = BaseMenuUI::FindComponent<Label>(view, i % 2 == 0 ? "TopText" : "BottomText");
        const std::string text = Spoken(passages[i]);
        if (i > 0) picture->Show(i, SecondsToTypeOut(text.substr(0, text.rfind('|') + 1)));
        TypeOut(line, text, true);
        line->isTouchTarget = false;
        while (IsTypingOut(line)) {
            co_await Wait::NextFrame();
        }
        co_await Wait::Seconds(i + 1 < int(std::size(passages)) ? afterEach : atTheEnd);
        line->SetText("");
    }
    AudioManager::Play(SoundType::CinematicsEnd);
    End(true);
}

// A touch shows the skip button for a while.
void IntroFilm::Update() {
    if (isOver) return;
    ShowDisplay(false);
    Fit();
    if (!Input::Touches().empty()) skipIsShownFor = 3;
    skipIsShownFor -= Clock::deltaTime;
    float& alpha = skip->node->rectangle->alpha;
    alpha = std::clamp(alpha + (skipIsShownFor > 0 ? 2 : -1) * Clock::deltaTime, 0.0f, 1.0f);
}

// After the whole film the room appears in fading light; if the film was skipped, out of the dark.
void IntroFilm::End(bool isTold) {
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
    picture->isTouchTarget = false;
    if (isTold)
        Tweens::Alpha(picture.Get(), 0, untilGone).With(Ease::QuadOut);
    else
        picture->node->SetActive(false);
    CallLater(untilGone, [this, isTold] {
        if (isTold) Tutorial::DoTutorialBotArrows();
        Destroy(node);
    });
    RootUI* root = ControllerHelper::rootUI;
    if (!root) return;
    if (ConfigData::useGameplayUIOffset && root->GetNotchBlackBorders()) root->GetNotchBlackBorders()->ShowWithColor();
    if (const GameplayUI* display = ControllerHelper::gameplayUI; display && !isTold) {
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
