#include "client/session/startup/LoadingScreen.h"

#include "base/Log.h"
#include "client/session/Patience.h"
#include "client/session/SceneLoader.h"
#include "client/session/startup/TitleScreenLogic.h"
#include "client/ui/mainmenu/PassingLand.h"
#include "client/ui/popups/Ask.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutFile.h"
#include "model/config/Layers.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

LoadingScreen* LoadingScreen::Create() {
    constexpr int aboveScreens = 50;
    Node* canvas = Canvas::Create("LoadingScreenCanvas", aboveScreens)->node;
    Scenes::Keep(canvas);
    Node* root = Layouts::Load("LoadingScreen", canvas);
    LoadingScreen* screen = canvas->AddComponent<LoadingScreen>();
    const auto image = [&](const char* path) { return root->Find(path)->GetComponent<Image>(); };
    screen->veil = image("BlackVeil");
    Node* eye = Node::Create("Picture", canvas);
    eye->SetLayer(Layers::Curtain);
    screen->picture = PassingLand::Create(eye, PassingLand::Hour::Day);
    screen->picture->groundAt = 0.1f;  // as on the title, whose journey it continues
    screen->picture->camera->layers = 1u << Layers::Curtain;
    screen->picture->camera->depth = Canvas::cameraDepth + aboveScreens - 1;
    screen->panel = root->Find("Panel")->rectangle;
    screen->ring = image("Panel/Band/LoadingRing");
    screen->label = root->Find("Panel/Label")->GetComponent<Label>();
    Scenes::Loaded().Add(screen, [screen](const std::string&) { screen->isSceneNew = true; });
    canvas->SetActive(false);
    return screen;
}

// A new player's first loading screens are black.
bool LoadingScreen::MustBeBlack() const {
    if (Scenes::ActiveName() == SceneLoader::titleScreenSceneName && TitleScreenLogic::IsBlackLoadingScreenRequired())
        return true;
    if (!StaticPlayer::playerData) return false;
    const TutorialState state = StaticPlayer::playerData->tutorialState;
    return state == TutorialState::NotStarted || state == TutorialState::TutorialWorld ||
           state == TutorialState::TutorialPhase1;
}

void LoadingScreen::ShowLoading(const std::string& text, const LoadingScreenController::Look& look) {
    // A wait that follows at once is part of the last one.
    const bool goesOn = IsLoading() || Clock::frameCount <= lastFrame + 1;
    if (!goesOn) awaitedTime = 0, isSceneNew = false;
    node->SetActive(true);
    if (!look.worldName.empty()) nextWorldName = look.worldName;
    isFullScreen = look.fullScreen;
    shownTime = 0;
    SetText(text, true);

    hasPicture = look.fullScreen && !MustBeBlack();
    ring->node->Parent()->SetActive(!hasPicture);
    const float height = hasPicture ? 0.8f : 0.5f;  // in the picture's sky
    panel->SetAnchors({0, height}, {1, height});
    panel->SetAnchoredPosition({0, hasPicture ? 0 : look.offsetY});
    veil->node->SetActive(look.fullScreen ? !hasPicture : look.showBlackVeil || veil->node->IsActiveSelf());
    veil->SetAlpha(look.fullScreen ? 1 : 0.75f);
    Appear();
    if (!hasPicture) return;
    const WorldType next = ConfigData::GetWorldTypeByWorldName(nextWorldName);
    const bool isStory = next == WorldType::LoreWorld || next == WorldType::LoreWorld2;
    picture->light = isStory ? Color::FromBytes(0x63, 0xC8, 0x77) : Color::white;
}

// Most waits are so short that the screen would only flash, so it appears after a moment, except while a new scene is
// being built.
void LoadingScreen::Appear() {
    constexpr float unseen = 0.1f, fading = 0.2f;
    const float part = std::clamp((awaitedTime - unseen) / fading, 0.0f, 1.0f);
    const bool mustCover = isFullScreen && (isSceneNew || !hasPicture || part > 0);
    node->rectangle->alpha = mustCover ? 1 : isFullScreen ? 0 : part;
    picture->node->SetActive(hasPicture && node->rectangle->alpha > 0);
}

void LoadingScreen::SetText(const std::string& text, bool addDots) {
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
    if (!IsLoading()) LoadingScreenController::ShowLoading();
    sceneLoading = Scenes::LoadInBackground(sceneName);
}

void LoadingScreen::Update() {
    shownTime += Clock::unscaledDeltaTime;
    awaitedTime += Clock::unscaledDeltaTime;
    lastFrame = Clock::frameCount;
    Appear();
    ring->node->SetLocalRotation(std::fmod(shownTime * -200, 360.0f));
    if (IsSceneLoading())
        ShowProgress();
    else if (std::exchange(sceneLoading, nullptr))
        nextWorldName.clear();  // or the way back to the menu would show it
    if (!isFullScreen && !IsSceneLoading() && shownTime > Patience::usual) {  // scene changes have their own time limit
        HideLoading();
        TellWhyNot("ERROR", Text("CONNECTION_LOST"));
    }
    if (hasDots) label->ShowFirst(label->CharacterCount() - 2 + int(shownTime * 4) % 3);
}

void LoadingScreen::ShowProgress() {
    if (nextWorldName.empty()) return;
    const float progress = sceneLoading->progress / 0.9f;
    if (progress < 1)
        SetText(fmt::format("{} {}: {}%", Text("LOADING_WORLD"), nextWorldName, int(progress * 100)), true);
    else
        SetText(Text("LOADING_ENTERING_WORLD") + " " + nextWorldName, true);
}

// -------------------------------------------------------------------------------------------- LoadingScreenController

LoadingScreen* LoadingScreenController::GetInstance() {
    static Ref<LoadingScreen> instance;
    if (!instance)
        Scenes::ForEachRoot([](Node& root) {
            if (root.name == "LoadingScreenCanvas") instance = root.GetComponent<LoadingScreen>();
        });
    return instance;
}

void LoadingScreenController::ShowLoading(const std::string& text, const Look& look) {
    if (LoadingScreen* screen = GetInstance()) screen->ShowLoading(text.empty() ? Text("LOADING") : text, look);
}
void LoadingScreenController::SetText(const std::string& text, bool addDots) {
    if (LoadingScreen* screen = GetInstance()) screen->SetText(text.empty() ? Text("LOADING") : text, addDots);
}
void LoadingScreenController::HideLoading() {
    if (LoadingScreen* screen = GetInstance()) screen->HideLoading();
}
bool LoadingScreenController::IsLoading() { return GetInstance() && GetInstance()->IsLoading(); }
bool LoadingScreenController::IsFullScreen() { return GetInstance() && GetInstance()->IsFullScreen(); }
bool LoadingScreenController::IsSceneLoading() { return GetInstance() && GetInstance()->IsSceneLoading(); }
