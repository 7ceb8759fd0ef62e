#include "net/client/SceneLoader.h"

#include "audio/AudioManager.h"
#include "base/Log.h"
#include "base/Text.h"
#include "config/rules/WorldTypes.h"
#include "config/text/TextManager.h"
#include "engine/scene/Scene.h"
#include "engine/ui/InputField.h"
#include "net/client/ControllerHelper.h"
#include "net/client/LoadingScreenController.h"
#include "net/client/NetworkClient.h"
#include "net/client/startup/LoadingScreen.h"
#include "net/client/startup/TitleScreenLogic.h"
#include "net/requests/SessionRequests.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "services/analytics/NimbusAnalyticsHelper.h"

namespace {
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

// What every way out of a scene has in common.
void LeaveScene() {
    CloseTextEntry();
    FadeOutMusic();
    if (ControllerHelper::networkClient) ControllerHelper::networkClient->ClearTryToJoinActions();
}

// Behind the loading screen when there is one.
void LoadScene(const char* name) {
    if (ControllerHelper::networkClient) ControllerHelper::networkClient->ClearMainMenuNetworkHandlers();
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
    SettleByteCoins();
    if (IsInHub()) NimbusAnalyticsHelper::TrackGoSomewhereFromVantoraStationFirstTimeHelper("MainMenu");
    if (ControllerHelper::networkClient) ControllerHelper::networkClient->ClearTryToJoinActions();
    StaticPlayer::DisableWorldJoinRetryAttempts();
    CloseTextEntry();
    OutgoingMessages::LeaveWorld();
    SetStatus(PlayerConnectionStatus::InMenus);
}

void SceneLoader::PlayerLeftWorldForMainMenu() {
    if (LoadingScreenController::IsSceneLoading()) return;
    LeaveScene();
    AudioManager::Tell(&AudioManager::ClearAndStopWaitingMusic);
    SetStatus(PlayerConnectionStatus::InMenus);
    LoadScene(mainMenuSceneName);
}

void SceneLoader::LoadTitleScene(HardReconnectReason reason, int reasonParam) {
    WorldJoinSuccess();  // or failure: nothing is being joined any more
    LeaveScene();
    if (reason != HardReconnectReason::None) NimbusAnalyticsHelper::TrackAutoKickReason(reason, reasonParam);
    if (reason == HardReconnectReason::Kick) NimbusAnalyticsHelper::TrackAutoKickWorldKickReason(reasonParam);
    TitleScreenLogic::SetGameReloaded();
    if (reason == HardReconnectReason::ConnectionTimeout) TitleScreenLogic::SetConnectionLost();
    Scenes::Load(titleScreenSceneName);
}

void SceneLoader::ReloadGame() {
    if (Scenes::ActiveName() == welcomeSceneName) return LoadTitleScene(HardReconnectReason::None);
    if (ControllerHelper::networkClient) ControllerHelper::networkClient->ClearMainMenuNetworkHandlers();
    // The server's answer ends the connection, and that leads to the title scene.
    OutgoingMessages::SendDisconnectRequestMessage();
}

void SceneLoader::GoToWelcomeScene() {
    LeaveScene();
    OutgoingMessages::SendDisconnectRequestMessage();
    SetStatus(PlayerConnectionStatus::NotConnected);
    Scenes::Load(welcomeSceneName);
}
