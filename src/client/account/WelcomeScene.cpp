#include "client/account/WelcomeScene.h"

#include "base/Settings.h"
#include "client/account/CharacterCreation.h"
#include "client/account/UserIdent.h"
#include "client/account/ui/TermsPopupUI.h"
#include "client/audio/AudioManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/services/analytics/TutorialAnalytics.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/NetworkClient.h"
#include "client/session/SceneLoader.h"
#include "client/session/startup/TitleScreenLogic.h"
#include "client/session/startup/Updater.h"
#include "client/ui/mainmenu/PassingLand.h"
#include "client/ui/options/LanguageSelectUI.h"
#include "client/ui/widgets/DropDown.h"
#include "engine/Engine.h"
#include "engine/device/Facts.h"
#include "engine/device/Input.h"
#include "engine/device/Window.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InputField.h"
#include "engine/ui/LayoutFile.h"
#include "model/config/Device.h"
#include "model/config/Process.h"
#include "model/config/text/TextManager.h"
#include "model/transport/BuildHelper.h"

namespace {
void BuildWelcomeScene() {
    Node::Create("Updater")->AddComponent<Updater>();
    Node* eye = Node::Create("WelcomeMainCamera");
    eye->tag = "MainCamera";
    PassingLand::Create(eye, PassingLand::Hour::Evening)->groundAt = 0.1f;
    Canvas::Create("WelcomeCanvas");
    Node::Create("WelcomeSceneLogic")->AddComponent<WelcomeSceneLogic>();
}
const SceneMaker ENTRY{SceneLoader::welcomeSceneName, BuildWelcomeScene};

// Closes the connection on purpose: it won't count as lost.
void Disconnect() {
    NetworkClient* client = ControllerHelper::networkClient;
    if (!client) return;
    client->ForceDisconnect();
    client->tcpConnectionOpenedCorrectly = false;
}
}  // namespace

void WelcomeSceneLogic::Awake() {
    instance = this;
    Disconnect();
    constexpr int musicOfFirstStart = 4;
    AudioManager::Tell(&AudioManager::PlayMusic, musicOfFirstStart);
}

void WelcomeSceneLogic::Start() {
    TutorialAnalytics::Record(TutorialAnalytics::Step::WelcomeScene);
    LoadingScreenController::HideLoading();
    view = Layouts::Load("WelcomeScene", Scenes::FindByName("WelcomeCanvas"));
    BaseMenuUI::FindComponent<Label>(view, "Version")->SetText("ver." + std::to_string(BuildHelper::versionNumber));
    BaseMenuUI::FindComponent<Button>(view, "Start")->clicked.Add(this, [this] { StartNewGame(); });
    BaseMenuUI::FindComponent<Button>(view, "Login")->clicked.Add(this, [this] { OpenLogin(); });

    const std::string system = Device::Language();
    if (Settings::Device().HasKey(ConfigData::languageSelectionKey) ||
        !TextManager::IsSystemLanguageSupported(system) ||
        TextManager::GetLanguageFromSystemLanguage(system) == TextManager::LanguageSelection::English)
        return AskForTerms();
    ShowChoice(false);
    ConfigData::languageSelection = int(TextManager::GetLanguageFromSystemLanguage(system));
    auto* languages = Make<LanguageSelectUI>(Screen::LanguageSelectUI);
    languages->chosen = [] { Scenes::Load(SceneLoader::welcomeSceneName); };  // rebuilds everything in that language
    languages->ShowMenu(false);
}

template <class T>
T* WelcomeSceneLogic::Make(Screen screen) {
    const Vector2 size = Window::Size();
    return dynamic_cast<T*>(Screens::Create(screen, Scenes::FindByName("WelcomeCanvas"), int(size.x), int(size.y)));
}

void WelcomeSceneLogic::ShowChoice(bool isShown) {
    constexpr float hidden = BaseMenuUI::globalHiddenScale, duration = 0.15f;
    for (const char* name : {"Logo", "Start", "Login"}) {
        Node* piece = view->Find(name);
        if (isShown && !piece->IsActiveSelf()) {  // after the popup in front of it has closed
            piece->SetLocalScale({hidden, hidden});
            Tweens::Scale(piece, {1, 1}, duration).Delay(duration);
        }
        piece->SetActive(isShown);
    }
}

void WelcomeSceneLogic::AskForTerms() {
    ConfigData::legalTextsShown = TermsPopupUI::AreAcceptedHere();
    ShowChoice(ConfigData::legalTextsShown);
    if (ConfigData::legalTextsShown) return;
    const auto accept = [this] {
        TutorialAnalytics::Record(TutorialAnalytics::Step::TermsAccepted);
        TermsPopupUI::KeepAcceptance(true);
        ShowChoice(true);
    };
    TermsPopupUI::SetupTermsPopup({.accepted = accept, .declined = [] { SceneLoader::ReloadGame(); }},
                                  ConfigData::showAgeViewAtStartUp);
    Make<TermsPopupUI>(Screen::TermsPopupUI)->ShowMenu(false);
}

void WelcomeSceneLogic::StartNewGame() {
    if (LoadingScreenController::IsLoading()) return;
    BaseMenuUI::PlayButtonClick();
    MetriskAnalytics::TrackNewPlayer(Settings::Device().GetInt(ConfigData::tutorialStepSaveKey) == 3);
    TutorialAnalytics::Record(TutorialAnalytics::Step::NewGame);
    CharacterCreation::SetDue(true);
    UserIdent::ForceNewHaldenId();
    if (Node* identity = Scenes::FindByTag("UserIdent")) DestroyNow(identity);
    TitleScreenLogic::SetupForNewAccount();
    SceneLoader::LoadTitleScene(HardReconnectReason::None);
    AudioManager::Tell(&AudioManager::FadeOutMusic);
}

// ------------------------------------------------------------------------------------------------ login

void WelcomeSceneLogic::OpenLogin() {
    if (LoadingScreenController::IsLoading()) return;
    BaseMenuUI::PlayButtonClick();
    if (!login) {
        login = Make<MainMenuAccountPopup>(Screen::MainMenuAccountPopup);
        login->kind = MainMenuAccountPopup::Kind::Login;
        login->mayLogIn = [this] { return CheckVersion(); };
        login->loggedIn.Add(this, [] {
            TutorialAnalytics::RecordSkipped();
            NimbusAnalyticsHelper::TrackOldUser();
            CharacterCreation::SetDue(false);  // of a new game that never began
            AudioManager::Tell(&AudioManager::FadeOutMusic);
        });
    }
    ShowChoice(false);
    login->ShowMenu(false);
}

// Done once in this scene: a login is of no use if the server has another version.
bool WelcomeSceneLogic::CheckVersion() {
    if (versionCheckOK) return true;
    if (!ControllerHelper::networkClient) Node::Create("Updater")->AddComponent<Updater>();  // which makes a new one
    LoadingScreenController::ShowLoading(Text("CONNECTING"), {.fullScreen = false});
    waitsForVersionSince = Clock::unscaledTime;
    if (NetworkClient* client = ControllerHelper::networkClient) client->Reconnect();
    return false;
}

void WelcomeSceneLogic::SetVersionCheckOK() {
    versionCheckOK = true;
    Disconnect();
    if (std::exchange(waitsForVersionSince, 0) > 0 && login) login->LogIn();
}

void WelcomeSceneLogic::WaitForVersion() {
    constexpr double versionCheckTimeoutInSeconds = 10;
    if (waitsForVersionSince == 0) return;
    const NetworkClient* client = ControllerHelper::networkClient;
    if (client && client->clientUpdateIsRequired) return EndWait("UPDATE_YOUR_GAME");
    if (client && client->clientIsNewerThanServer) return EndWait("GAME_CLIENT_TOO_NEW");
    const bool hasFailed = !client || (!client->IsConnecting() && !client->tcpConnectionOpenedCorrectly);
    if (hasFailed || Clock::unscaledTime > waitsForVersionSince + versionCheckTimeoutInSeconds)
        EndWait("NO_INTERNET_CONNECTION");
}
void WelcomeSceneLogic::EndWait(const char* problem) {
    waitsForVersionSince = 0;
    if (login) login->Refuse(Text(problem));
}

// ------------------------------------------------------------------------------------------------ the frame

void WelcomeSceneLogic::Update() {
    // A new network client would return to the title scene when its connection breaks, and throw out a player who is
    // typing.
    NetworkClient::restartGameIfNetworkClientIsRemoved = false;
    WaitForVersion();
    if (login && login->tweenState == MenuTweenState::Hidden && !view->Find("Start")->IsActiveSelf()) ShowChoice(true);
    if (Input::WasPressed(Key::Escape) && !InputField::IsTyping() && !DropDown::CloseOpenOne()) GoBack();
}

void WelcomeSceneLogic::GoBack() {
    for (const auto& child : Scenes::FindByName("WelcomeCanvas")->Children())
        if (auto* popup = child->GetComponent<BaseMenuUI>(); popup && popup->node->IsActive())
            return popup->HardwareBackButtonPressed();
    Engine::End();
}

void WelcomeSceneLogic::OnDestroy() { NetworkClient::restartGameIfNetworkClientIsRemoved = true; }
