#include "client/session/startup/TitleScreenLogic.h"

#include "base/Settings.h"
#include "client/account/CharacterCreation.h"
#include "client/account/UserIdent.h"
#include "client/account/ui/TermsPopupUI.h"
#include "client/audio/AudioManager.h"
#include "client/session/ControllerHelper.h"
#include "client/session/NetworkClient.h"
#include "client/session/SceneLoader.h"
#include "client/session/startup/LoadingScreen.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Scene.h"
#include "engine/tween/Tween.h"
#include "features/chat/Chat.h"
#include "features/tutorial/Tutorial.h"
#include "model/config/Device.h"
#include "model/config/Process.h"
#include "model/config/Times.h"
#include "model/config/csv/Tables.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextManager.h"
#include "model/data/ItemPacks.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/SessionRequests.h"
#include "model/transport/AsynchronousClient.h"

TitleScreenLogic* TitleScreenLogic::GetInstance() {
    Node* node = Scenes::FindByName("TitleScreenLogic");
    return node ? node->GetComponent<TitleScreenLogic>() : nullptr;
}

void TitleScreenLogic::GotPacketError() {
    packetError = true;
    if (ControllerHelper::networkClient) ControllerHelper::networkClient->ForceDisconnect();
}

void TitleScreenLogic::Awake() {
    ConfigData::InitConfigData();
    packetError = false;
    if (!LoadingScreenController::GetInstance()) LoadingScreen::Create();
    if (useBlackLoadingScreen)
        LoadingScreenController::ShowLoading(Text("LOADING_CREATING_ACCOUNT"));
    else
        LoadingScreenController::HideLoading();
    ResetForConnection();
}

void TitleScreenLogic::Start() {
    AudioManager::Tell(&AudioManager::StopMusic);
    ItemPacks::InitItemPackInfoSeen();
    ItemPacks::CheckNewItems();
    CheckAgeView();
    stage = Stage::Start;
    connecting = StartRoutine(WaitForConnection());
}

void TitleScreenLogic::Update() {
    waitTimeTimer = std::min(minWaitTime, waitTimeTimer + Clock::deltaTime);
    ShowProgress();
    CheckForTrouble();
}

void TitleScreenLogic::OnDestroy() {
    useBlackLoadingScreen = false;
    if (!ControllerHelper::networkClient) return;
    ControllerHelper::networkClient->actionShowMaintenanceBreak = nullptr;
    ControllerHelper::networkClient->actionAlreadyConnected = nullptr;
}

void TitleScreenLogic::RetryConnection() {
    StopRoutine(connecting);
    if (window) DestroyNow(window);
    StaticPlayer::ClearLastWorlds();
    Chat::ForgetClanMessages();
    ResetForConnection();
    lastConnectionIssueComplainTime = Clock::unscaledTime + connectionIssueTimeoutDurationInSeconds;
    lastVersionComplainTime = Clock::unscaledTime;
    connecting = StartRoutine(WaitForConnection());
}

void TitleScreenLogic::ResetForConnection() {
    NetworkClient::joinWorldOnConnect1.clear();
    NetworkClient::joinWorldOnConnect2.clear();
    StaticPlayer::ClearStaticPlayer();
    packetError = false;
    connection = Connection::NotConnected;
}

// ------------------------------------------------------------------------------------------------------- connecting

// Counts how often the game was started, until the player has rated it or doesn't want to.
void TitleScreenLogic::CountStartup() {
    Settings& settings = Settings::Device();
    if (settings.GetInt(ConfigData::hasRatedUsKey) != 1 && settings.GetInt(ConfigData::stopAskRatingKey) != 1)
        settings.SetInt(ConfigData::startupCountKey, settings.GetInt(ConfigData::startupCountKey) + 1);
    settings.Save();
}

// Whether the connection was closed before the player's record arrived, for instance by a gateway that can't reach the
// server. A refusal doesn't count, as a window says why.
bool TitleScreenLogic::IsConnectionLost(const NetworkClient& client) const {
    const bool isRefused = window || packetError || client.clientUpdateIsRequired || client.clientIsNewerThanServer ||
                           client.accountCreationFailed;
    return !client.IsConnecting() && !client.IsConnected() && !isRefused && !StaticPlayer::playerData;
}

Routine TitleScreenLogic::WaitForConnection() {
    constexpr double reloadCooldown = 1.5;
    const bool isReturning = std::exchange(connectionLost, false);
    ShowTip(isReturning);
    while (waitingAgeViewAnswer) {
        co_await Wait::NextFrame();
    }
    if (UserIdent::IsIdReady() == UserIdentState::LoggedOut) {
        co_await LoadScene(SceneLoader::welcomeSceneName);
        co_return;
    }
    SessionState::serverConnectAttempts = 0;
    CountStartup();
    lastConnectionIssueComplainTime = Clock::unscaledTime + 5;
    // After a lost connection the window comes later, as for a silent server. If the network returns by then, the
    // player is back without a tap.
    if (isReturning) lastConnectionIssueComplainTime += ConfigData::clientDisconnectForcedTimeoutInSeconds;
    while (!ControllerHelper::networkClient) {
        co_await Wait::NextFixedStep();
    }

    NetworkClient& client = *ControllerHelper::networkClient;
    stage = std::max(stage, Stage::GotNetworkClient);
    client.ClearTryToJoinActions();
    SayWhyServerRefuses(client);
    if (std::exchange(gameReloaded, false)) {
        lastConnectionIssueComplainTime += reloadCooldown;
        co_await Wait::Seconds(reloadCooldown);
    }
    client.Reconnect();
    while (!StaticPlayer::playerData) {
        co_await Wait::NextFrame();
        if (connection == Connection::TimedOut) co_return;  // a window has said so
        connection = client.IsConnected() ? Connection::TCPConnection : Connection::NotConnected;
        if (client.IsConnected()) stage = std::max(stage, Stage::GotTCPConnection);
        if (!IsConnectionLost(client)) continue;
        co_await Wait::Seconds(1);  // the server may just be restarting
        if (IsConnectionLost(client)) client.Reconnect();
    }
    connection = Connection::GotPlayerData;
    stage = std::max(stage, Stage::GotPlayerData);
    InstructionEventListener::CreateIfNeeded();
    ChooseScene();
}

// ------------------------------------------------------------------------------------------------- the scene's choice

void TitleScreenLogic::ChooseScene() {
    const bool mayRejoin = StaticPlayer::MayRejoinWorld();  // or a world that can't be loaded would be tried forever
    std::string lastWorld = StaticPlayer::GetLastWorld();
    StaticPlayer::DisableWorldJoinRetryAttempts();
    AsynchronousClient::serverReconnectAddress.clear();
    const TutorialState state = StaticPlayer::playerData->tutorialState;
    // A beginner's first world has no lock yet, and the menu would refuse its name as taken.
    if (mayRejoin && state == TutorialState::TutorialPhase4 && lastWorld.empty())
        lastWorld = MainMenuLogic::LastJoinedWorld();
    const bool hasAcceptedTerms = TermsPopupUI::AreAcceptedHere() && StaticPlayer::playerData->optedToTerms;
    if (state == TutorialState::TutorialCompleted && !hasAcceptedTerms) lastWorld.clear();  // the menu asks for them
    if (state != TutorialState::TutorialCompleted && state != TutorialState::TutorialPhase4) {
        NetworkClient::currentWorld = ConfigData::GetWorldNameFromWorldType(WorldType::Tutorial2);
        NetworkClient::currentWorldEntryPointID =
            state == TutorialState::TutorialPhase3 ? "Room2" : ConfigData::tutorial2EntryPointIDStart;
        StartRoutine(LoadScene(SceneLoader::worldSceneName));
    } else if (CharacterCreation::IsDue()) {
        StartRoutine(LoadScene(SceneLoader::characterCreationSceneName));
    } else if (!lastWorld.empty() && ConfigData::CanWarpToWorld(lastWorld)) {
        JoinWorld(lastWorld);
    } else {
        StartRoutine(LoadScene(SceneLoader::mainMenuSceneName));
    }
}

void TitleScreenLogic::JoinWorld(const std::string& worldName) {
    NetworkClient& client = *ControllerHelper::networkClient;
    NetworkClient::currentWorld = worldName;
    NetworkClient::currentWorldEntryPointID.clear();
    client.tryToJoinSuccess = {this, [this](WorldJoinResult) { StartRoutine(LoadScene(SceneLoader::worldSceneName)); }};
    client.tryToJoinFailed = {this, [this](WorldJoinResult) {
                                  NetworkClient::currentWorld.clear();
                                  StartRoutine(LoadScene(SceneLoader::mainMenuSceneName));
                              }};
    OutgoingMessages::SendTryToJoinMessage(worldName);
}

Routine TitleScreenLogic::LoadScene(std::string sceneName) {
    while (waitTimeTimer < minWaitTime) {
        co_await Wait::NextFrame();
    }
    stage = Stage::NextSceneLoaded;
    constexpr float fadeOutDuration = 0.3f;  // of the name, the bar and the tip, but not of the landscape
    Tweens::Alpha(Scenes::FindByName("TitleCanvas/TitleScreen")->rectangle, 0, fadeOutDuration).With(Ease::Linear);
    co_await Wait::Seconds(fadeOutDuration);
    if (sceneName == SceneLoader::worldSceneName)
        LoadingScreenController::ShowLoading("", {.worldName = NetworkClient::currentWorld});
    Scenes::Load(sceneName);
}
