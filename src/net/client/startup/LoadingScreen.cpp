/*
 * Covers the game with a canvas while a scene or world loads. Create builds the canvas and leaves
 * it inactive; the LoadingScreenController functions find it by name among the root nodes and
 * forward to it, or do nothing if it isn't there. LoadScene starts a load in the background, and
 * Update then moves the pictures and turns the load's progress into text.
 */
#include "net/client/startup/LoadingScreen.h"

#include "base/Log.h"
#include "config/rules/WorldTypes.h"
#include "config/text/TextManager.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutFile.h"
#include "net/client/SceneLoader.h"
#include "net/client/startup/TitleScreenLogic.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"

using TextManager::GetLocalizedText;

LoadingScreen* LoadingScreen::Create() {
    constexpr int aboveScreens = 50;
    Node* canvas = Canvas::Create("LoadingScreenCanvas", aboveScreens)->node;
    Scenes::Keep(canvas);
    Node* root = Layouts::Load("LoadingScreen", canvas);
    LoadingScreen* screen = canvas->AddComponent<LoadingScreen>();
    const auto image = [&](const char* path) { return root->Find(path)->GetComponent<Image>(); };
    screen->veil = image("BlackVeil");
    screen->picture = image("Background");
    screen->clouds[0] = image("Background/Clouds1");
    screen->clouds[1] = image("Background/Clouds2");
    screen->panel = root->Find("Panel")->rectangle;
    screen->figure = image("Panel/LoadingAnimation");
    screen->ring = image("Panel/LoadingRing");
    screen->label = root->Find("Panel/Label")->GetComponent<Label>();
    canvas->SetActive(false);
    return screen;
}

// The first steps of a new player happen in the dark.
bool LoadingScreen::MustBeBlack() const {
    // Either reason is enough: a title scene flagged for black, or an early tutorial state.
    // Without a player record only the first can apply.
    if (Scenes::ActiveName() == SceneLoader::titleScreenSceneName && TitleScreenLogic::IsBlackLoadingScreenRequired())
        return true;
    if (!StaticPlayer::playerData) return false;
    const TutorialState state = StaticPlayer::playerData->tutorialState;
    return state == TutorialState::NotStarted || state == TutorialState::TutorialWorld ||
           state == TutorialState::TutorialPhase1;
}

void LoadingScreen::ShowLoading(const std::string& text, const LoadingScreenController::Look& look) {
    node->SetActive(true);
    // An empty name keeps the one from an earlier call, which then still decides the colours below
    // and the progress text.
    if (!look.worldName.empty()) nextWorldName = look.worldName;
    isFullScreen = look.fullScreen;
    shownTime = 0;
    panel->SetOffsets({0, look.offsetY}, {0, look.offsetY});
    SetText(text, true);

    const bool showPicture = look.fullScreen && !MustBeBlack();
    picture->node->SetActive(showPicture);
    figure->node->SetActive(showPicture);
    ring->node->SetActive(!showPicture);
    // In full screen the veil fills in whenever the picture is not shown. Otherwise it appears on
    // request, and a veil that is already active stays, so a later call without showBlackVeil
    // doesn't take it away.
    veil->node->SetActive(look.fullScreen ? !showPicture : look.showBlackVeil || veil->node->IsActiveSelf());
    veil->SetAlpha(look.fullScreen ? 1 : 0.75f);
    if (!showPicture) return;
    const WorldType next = ConfigData::GetWorldTypeByWorldName(nextWorldName);
    const bool isStory = next == WorldType::LoreWorld || next == WorldType::LoreWorld2;
    picture->color = isStory ? Color::FromBytes(0x63, 0xC8, 0x77) : Color::FromBytes(0x5F, 0xA8, 0xD8);
    for (const auto& cloud : clouds) cloud->color = isStory ? Color::FromBytes(0x96, 0xDC, 0x78, 0x19) : Color::white;
}

void LoadingScreen::SetText(const std::string& text, bool addDots) {
    // ShowProgress calls this in each frame of a named world's load, mostly with unchanged text,
    // so equal text returns before the label is touched.
    if (text == currentText && hasDots == addDots) return;
    currentText = text;
    hasDots = addDots;
    label->SetText(addDots ? text + "..." : text);
    label->ShowAll();
}

void LoadingScreen::HideLoading() { node->SetActive(false); }

void LoadingScreen::LoadScene(const std::string& sceneName) {
    if (IsSceneLoading()) return LogWarning("ATTEMPTING MULTIPLE SCENE LOADS, DISCARDING LATEST");
    if (!Scenes::Exists(sceneName)) {
        LogError("there is no scene \"{}\"", sceneName);
        return SceneLoader::LoadTitleScene(HardReconnectReason::None);
    }
    // A screen that is already up keeps its text and look.
    if (!IsLoading()) LoadingScreenController::ShowLoading();
    sceneLoading = Scenes::LoadInBackground(sceneName);
}

void LoadingScreen::Update() {
    shownTime += Clock::unscaledDeltaTime;
    // Turns by 200 degrees a second; the remainder keeps the number small, so after 2 seconds -400
    // becomes -40.
    ring->node->SetLocalRotation(std::fmod(shownTime * -200, 360.0f));
    // The absolute value folds the sine into hops: the figure moves between 80 and 120 and lands
    // about every 0.63 seconds (pi / 5).
    const float hop = std::abs(std::sin(shownTime * 5));
    figure->GetRectangle()->SetAnchoredPosition({0, 80 + hop * 40});
    // The second cloud runs 2 radians ahead, so the two don't sway in step.
    for (int i = 0; i < 2; i++)
        clouds[i]->GetRectangle()->SetAnchoredPosition({std::sin(shownTime * 0.2f + float(i) * 2) * 60, 0});
    if (IsSceneLoading()) ShowProgress();
    // Lets the dots appear one by one. With 10 characters, three of them dots, the visible count
    // runs 8, 9, 10 and starts over, changing four times a second.
    if (hasDots) label->ShowFirst(label->CharacterCount() - 2 + int(shownTime * 4) % 3);
}

void LoadingScreen::ShowProgress() {
    // Without a world name, the text given to ShowLoading stays.
    if (nextWorldName.empty()) return;
    // A progress of 0.9 counts as complete: 0.45 shows 50%, and from 0.9 on the text says that the
    // world is being entered.
    const float progress = sceneLoading->progress / 0.9f;
    if (progress < 1)
        SetText(fmt::format("{} {}: {}%", GetLocalizedText("LOADING_WORLD"), nextWorldName, int(progress * 100)), true);
    else
        SetText(GetLocalizedText("LOADING_ENTERING_WORLD") + " " + nextWorldName, true);
}

// -------------------------------------------------------------------------------------------- LoadingScreenController

LoadingScreen* LoadingScreenController::GetInstance() {
    // Remembered after the first successful search. As long as nothing is found, each call
    // searches again, so asking before Create has run does not spoil later calls.
    static Ref<LoadingScreen> instance;
    if (!instance)
        Scenes::ForEachRoot([](Node& root) {
            if (root.name == "LoadingScreenCanvas") instance = root.GetComponent<LoadingScreen>();
        });
    return instance;
}

void LoadingScreenController::ShowLoading(const std::string& text, const Look& look) {
    if (LoadingScreen* screen = GetInstance())
        screen->ShowLoading(text.empty() ? GetLocalizedText("LOADING") : text, look);
}
void LoadingScreenController::SetText(const std::string& text, bool addDots) {
    if (LoadingScreen* screen = GetInstance())
        screen->SetText(text.empty() ? GetLocalizedText("LOADING") : text, addDots);
}
void LoadingScreenController::HideLoading() {
    if (LoadingScreen* screen = GetInstance()) screen->HideLoading();
}
bool LoadingScreenController::IsLoading() { return GetInstance() && GetInstance()->IsLoading(); }
bool LoadingScreenController::IsFullScreen() { return GetInstance() && GetInstance()->IsFullScreen(); }
bool LoadingScreenController::IsSceneLoading() { return GetInstance() && GetInstance()->IsSceneLoading(); }
