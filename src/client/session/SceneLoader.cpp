#include "client/session/SceneLoader.h"

#include "base/Log.h"
#include "base/Text.h"
#include "client/audio/AudioManager.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/NetworkClient.h"
#include "client/session/startup/LoadingScreen.h"
#include "client/session/startup/TitleScreenLogic.h"
#include "engine/scene/Scene.h"
#include "engine/ui/InputField.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/OutgoingMessages.h"
#include "model/requests/SessionRequests.h"

namespace {
bool isRestarting = false;

bool IsInHub() {
    return StaticPlayer::playerData && StaticPlayer::playerData->currentWorldType == WorldType::VantoraStation;
}

void SetStatus(PlayerConnectionStatus status) { SessionState::connectionStatus = status; }

void CloseTextEntry() {
    if (InputField* open = InputField::Current()) open->ReleaseKeyboard();
}
void FadeOutMusic() {
    AudioManager::Tell(&AudioManager::FadeOutMusic);
    AudioManager::Tell(&AudioManager::FadeOutMainMenuMusic);
}

// What has to be done before the player leaves for a scene without a world.
void LeaveScene() {
    SceneLoader::WorldJoinSuccess();  // or failure: the player isn't joining a world any more
    CloseTextEntry();
    FadeOutMusic();
    if (ControllerHelper::networkClient) ControllerHelper::networkClient->ClearTryToJoinActions();
}

// Behind the loading screen when there is one.
void LoadScene(const char* name) {
    if (LoadingScreen* screen = LoadingScreenController::GetInstance())
        screen->LoadScene(name);
    else
        Scenes::Load(name);
}
}  // namespace

void SceneLoader::SettleByteCoins() {
    if (StaticPlayer::playerData) StaticPlayer::playerData->ConsumePendingRediDores(0);
}

// ---------------------------------------------------------------------------------------------------- into worlds

void SceneLoader::GoFromMainMenuToWorld(std::string newWorld, const std::string& entryPointID) {
    SettleByteCoins();
    StaticPlayer::DisableWorldJoinRetryAttempts();
    CloseTextEntry();
    if (newWorld.empty() && LoadingScreenController::IsSceneLoading()) return;
    FadeOutMusic();
    if (newWorld.empty()) {
        LogWarning("World name is null on join, attempt to use currentWorld");
        newWorld = NetworkClient::currentWorld;
    } else {
        NetworkClient::currentWorldEntryPointID = entryPointID;
    }
    NetworkClient::currentWorld = newWorld;
    if (newWorld.empty()) {
        LogError("World name is null on join, abort!");
        if (ControllerHelper::networkClient)
            ControllerHelper::networkClient->DoHardReconnect(HardReconnectReason::GetWorldFailHard);
        return;
    }
    if (ConfigData::GetWorldTypeByWorldName(newWorld) == WorldType::VantoraStation)
        NimbusAnalyticsHelper::TrackVantoraStationFirstTime();
    LoadScene(worldSceneName);
}

void SceneLoader::GoFromWorldToWorld(std::string newWorld, const std::string& entryPointID) {
    CloseTextEntry();
    if (newWorld.empty()) {
        LogWarning("New world name was empty on world load, setting to current world name.");
        newWorld = NetworkClient::currentWorld;
    }
    LogInfo("Going from: {}({}) to: {}({})", NetworkClient::currentWorld, NetworkClient::currentWorldEntryPointID,
            newWorld, entryPointID);
    SetStatus(PlayerConnectionStatus::InLimbo);
    NetworkClient::currentWorld = ToUpper(newWorld);
    NetworkClient::currentWorldEntryPointID = entryPointID;
    if (LoadingScreenController::IsSceneLoading()) return;
    FadeOutMusic();
    SetStatus(PlayerConnectionStatus::InMenus);
    LoadScene(worldSceneName);
    LoadingScreenController::ShowLoading(Text("ENTERING_WORLD") + " " + NetworkClient::currentWorld,
                                         {.worldName = NetworkClient::currentWorld});
}

// ---------------------------------------------------------------------------------------------------- out of them

void SceneLoader::GoFromWorldToMainMenu() {
    LogInfo("asking to leave {} for the main menu", NetworkClient::currentWorld);
    SettleByteCoins();
    if (IsInHub()) NimbusAnalyticsHelper::TrackGoSomewhereFromVantoraStationFirstTimeHelper("MainMenu");
    if (ControllerHelper::networkClient) ControllerHelper::networkClient->ClearTryToJoinActions();
    StaticPlayer::DisableWorldJoinRetryAttempts();
    CloseTextEntry();
    OutgoingMessages::QueueWorldMessages();  // the player's last actions count only in this world
    OutgoingMessages::LeaveWorld();
    SetStatus(PlayerConnectionStatus::InMenus);
}

void SceneLoader::PlayerLeftWorldForMainMenu() {
    if (LoadingScreenController::IsSceneLoading()) return;
    LogInfo("Going from: {} to the main menu", NetworkClient::currentWorld);
    LeaveScene();
    AudioManager::Tell(&AudioManager::ClearAndStopWaitingMusic);
    SetStatus(PlayerConnectionStatus::InMenus);
    LoadScene(mainMenuSceneName);
}

void SceneLoader::LoadTitleScene(HardReconnectReason reason, int reasonParam) {
    LeaveScene();
    if (std::exchange(isRestarting, false)) reason = HardReconnectReason::None;  // the player wanted it
    if (reason != HardReconnectReason::None) NimbusAnalyticsHelper::TrackAutoKickReason(reason, reasonParam);
    if (reason == HardReconnectReason::Kick) NimbusAnalyticsHelper::TrackAutoKickWorldKickReason(reasonParam);
    TitleScreenLogic::SetGameReloaded();
    if (reason == HardReconnectReason::ConnectionTimeout || reason == HardReconnectReason::HomeButtonTimeout)
        TitleScreenLogic::SetConnectionLost();
    Scenes::Load(titleScreenSceneName);
}

void SceneLoader::ReloadGame() {
    if (Scenes::ActiveName() == welcomeSceneName) return LoadTitleScene(HardReconnectReason::None);
    // The server's answer ends the connection, and that leads to the title scene.
    isRestarting = true;
    OutgoingMessages::SendDisconnectRequestMessage();
}

void SceneLoader::GoToWelcomeScene() {
    LeaveScene();
    OutgoingMessages::SendDisconnectRequestMessage();
    SetStatus(PlayerConnectionStatus::NotConnected);
    Scenes::Load(welcomeSceneName);
}
