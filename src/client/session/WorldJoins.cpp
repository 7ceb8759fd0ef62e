// From world to world: the request, the server's answer, and what happens when it refuses.
// The other half of SceneLoader.
//
// Worlds with fixed names ("dynamic" ones) run in several copies, so they are tried again and again. Such a join lasts
// until it has succeeded or failed; until then, every refused request is followed by the next.
#include "base/EnumNames.h"
#include "base/Log.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/NetworkClient.h"
#include "client/session/SceneLoader.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/world/WorldController.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/OutgoingMessages.h"
#include "model/requests/SessionRequests.h"
#include "model/world/World.h"

using SceneLoader::JoinAction;

namespace {
constexpr int maxTries = 10, maxGetWorldTries = 6;

struct Target {
    std::string world, entryPoint;
    JoinAction onSuccess, onFail;
};
Target target;  // of the pending request
PlayerConnectionStatus statusBeforeTransition = PlayerConnectionStatus::NotConnected;
std::string usedGroupPortalWorldName;  // the world with the portal, while its target is being joined

struct DynamicJoin {
    std::string world, entryPoint;
    bool fromMainMenu = false;
    bool isRunning = false;
    bool isRequest = false;  // the next world-to-world join is one of its requests, not a new join
    int tries = 0;           // left
};
DynamicJoin dynamicJoin;
// Worlds that were joined, but whose content the server then refused.
std::string dynamicWorldForGetWorldRetry;
int getWorldRetries = 0;

NetworkClient* Client() { return ControllerHelper::networkClient; }

JoinAction Then(std::function<void(WorldJoinResult)> call) { return {Client(), std::move(call)}; }
JoinAction ThenReconnect() {
    return Then([](WorldJoinResult) { Client()->DoHardReconnect(HardReconnectReason::WorldLoadFailHard); });
}

// --------------------------------------------------------------------------- the loading screen, once it takes longer

RoutineHandle showLoading;

Routine ShowLoadingSoon() {
    co_await Wait::Seconds(0.3);
    LoadingScreenController::ShowLoading(Text("LOADING_ENTERING_WORLD") + " " + target.world);
}
void ShowLoadingWhenTryToGoAnotherWorld() {
    WorldController* controller = ControllerHelper::worldController;
    if (!controller) return;
    controller->StopRoutine(showLoading);
    showLoading = controller->StartRoutine(ShowLoadingSoon());
}
void CancelShowLoading() {
    if (ControllerHelper::worldController) ControllerHelper::worldController->StopRoutine(showLoading);
}

// ------------------------------------------------------------------------------------------------ the server's answer

void WorldToWorldTransitionWouldBeOk(WorldJoinResult result) {
    target.onSuccess(result);
    LogInfo("GoFromWorldToWorld {}", target.world);
    SceneLoader::GoFromWorldToWorld(target.world, target.entryPoint);
    SceneLoader::ClearPotentialNewTargetValues();
}

// The world where the player was last. It is returned only once, and not if it was a special world, whose run is over.
std::string TakeLastWorld() {
    const std::string world = StaticPlayer::GetLastWorld();
    StaticPlayer::DisableWorldJoinRetryAttempts();
    return ConfigData::CanWarpToWorld(world) ? world : "";
}

// The player stays in the current world, unless the join has already led to another server.
void StayOrReturn() {
    SceneLoader::ClearPotentialNewTargetValues();
    if (!SessionState::world) return;
    if (!StaticPlayer::DidServerChangeOnPortalFail()) {
        LogInfo("the player stays in {}", SessionState::world->worldName);
        return LoadingScreenController::HideLoading();
    }
    std::string world = TakeLastWorld();
    if (world.empty()) world = StaticPlayer::GetAndResetLastWorldBeforeTeleport();
    if (world.empty()) return Client()->DoHardReconnect(HardReconnectReason::WorldLoadFailHard);
    SceneLoader::CheckIfWeCanGoFromWorldToWorld(world, "", ThenReconnect());
}

void WorldToWorldTransitionWouldFail(WorldJoinResult result) {
    SessionState::connectionStatus = statusBeforeTransition;
    Client()->ClearTryToJoinActions();
    CancelShowLoading();
    if (target.onFail)
        target.onFail(result);
    else
        StayOrReturn();
}

void WaitForAnswer() {
    Client()->tryToJoinSuccess = Then(WorldToWorldTransitionWouldBeOk);
    Client()->tryToJoinFailed = Then(WorldToWorldTransitionWouldFail);
    ShowLoadingWhenTryToGoAnotherWorld();
}
}  // namespace

void SceneLoader::CheckIfWeCanGoFromWorldToWorld(const std::string& newWorld, const std::string& entryPointID,
                                                 JoinAction doOnFail, bool isSpecialWorld, JoinAction doOnSuccess) {
    if (!Client()) return;
    OutgoingMessages::QueueWorldMessages();  // the player's position decides where they may go
    if (SessionState::connectionStatus != PlayerConnectionStatus::InLimbo)
        statusBeforeTransition = std::exchange(SessionState::connectionStatus, PlayerConnectionStatus::InLimbo);
    SettleByteCoins();
    if (ConfigData::IsDynamicWorld(newWorld) && !dynamicJoin.isRequest)
        return JoinDynamicWorld(newWorld, entryPointID, false);
    if (Client()->tryToJoinSuccess && !dynamicJoin.isRunning)
        return LogError("Already joining world {},{} trying to join {}, abort.", target.world, target.entryPoint,
                        newWorld);
    dynamicJoin.isRequest = false;
    if (newWorld == StaticPlayer::currentWotwName) {
        if (StaticPlayer::playerData && StaticPlayer::playerData->currentWorldType == WorldType::VantoraStation)
            NimbusAnalyticsHelper::TrackGoSomewhereFromVantoraStationFirstTimeHelper("WOTW");
        MetriskAnalytics::TrackWorldWarp("wotw");
    }
    usedGroupPortalWorldName.clear();
    target = {newWorld, entryPointID, doOnSuccess, doOnFail};
    OutgoingMessages::SendTryToJoinMessage(newWorld, isSpecialWorld);
    WaitForAnswer();
}

void SceneLoader::CheckCustomEndPointItemWorldTransition(const WorldItem& portal, const std::string& entryPointID,
                                                         JoinAction doOnFail) {
    SettleByteCoins();
    if (!portal || !SessionState::world) return;
    const BlockType type = portal->blockType;
    if (!ConfigData::IsBlockGroupPortal(type) && type != BlockType::RiftPortal && type != BlockType::PortalCryptic)
        return;
    const auto mapPoint = SessionState::world->GetWorldItemDataMapPoint(portal->itemId);
    if (!mapPoint) return;
    if (SessionState::connectionStatus != PlayerConnectionStatus::InLimbo)
        statusBeforeTransition = SessionState::connectionStatus;
    usedGroupPortalWorldName = SessionState::world->worldName;
    target = {portal->GetAsBSON()["targetWorldID"].stringValue(), entryPointID, {}, doOnFail};
    OutgoingMessages::SendCustomEndPointItemTryToJoinMessage(*portal, *mapPoint);
    WaitForAnswer();
}

void SceneLoader::ReturnFromOtherServer(const std::string& entryPoint) {
    ClearPotentialNewTargetValues();
    const std::string last = StaticPlayer::GetAndResetLastWorldBeforeTeleport();
    if (last.empty()) return GoFromWorldToMainMenu();
    CheckIfWeCanGoFromWorldToWorld(last, entryPoint, Then([](WorldJoinResult) {
                                       ClearPotentialNewTargetValues();
                                       GoFromWorldToMainMenu();
                                   }));
}

void SceneLoader::ReloadWorld() {
    Client()->ClearTryToJoinActions();
    StaticPlayer::DisableWorldJoinRetryAttempts();
    CheckIfWeCanGoFromWorldToWorld(NetworkClient::currentWorld, NetworkClient::currentWorldEntryPointID,
                                   Then([](WorldJoinResult result) {
                                       if (WorldController* here = ControllerHelper::worldController)
                                           here->WarpToWorldFailed(result);
                                   }));
}

// --------------------------------------------------------------------------------------------------- dynamic worlds

namespace {
void ResetDynamicJoin() { dynamicJoin = {.fromMainMenu = dynamicJoin.fromMainMenu}; }
void ForgetDynamicWorlds() {
    ResetDynamicJoin();
    dynamicWorldForGetWorldRetry.clear();
    getWorldRetries = 0;
}

void DynamicWorldJoinFailed(WorldJoinResult result) {
    ForgetDynamicWorlds();
    const std::string lastWorld = TakeLastWorld();
    LoadingScreenController::SetText(Text("LOADING_WORLD_FAILED_DYNAMIC"));
    if (dynamicJoin.fromMainMenu) {
        if (MainMenuLogic* menu = MainMenuLogic::GetInstance()) return menu->TryToJoinFail(result);
        return SceneLoader::LoadTitleScene(HardReconnectReason::DynamicWorldLoadFailHard);
    }
    if (lastWorld.empty()) return SceneLoader::LoadTitleScene(HardReconnectReason::DynamicWorldLoadFail);
    SceneLoader::CheckIfWeCanGoFromWorldToWorld(
        lastWorld, "", Then([](WorldJoinResult refusal) {
            SceneLoader::ClearPotentialNewTargetValues();
            LogWarning("Failed to join Dynamic World: {}", NameOf(refusal));
            SceneLoader::LoadTitleScene(HardReconnectReason::DynamicWorldLoadFail);
        }));
}

bool IsFinal(WorldJoinResult refusal) {
    return refusal >= WorldJoinResult::MaintenanceStarting && refusal <= WorldJoinResult::AdminLockedWorld;
}

void SendRequestFromMainMenu() {
    Client()->tryToJoinSuccess = Then([](WorldJoinResult) {
        const std::string world = dynamicJoin.world;
        ResetDynamicJoin();
        SceneLoader::GoFromMainMenuToWorld(world, "");
    });
    Client()->tryToJoinFailed = Then([](WorldJoinResult refusal) {
        if (IsFinal(refusal)) return DynamicWorldJoinFailed(refusal);
        dynamicJoin.tries--;
        SceneLoader::ClearPotentialNewTargetValues();
    });
    OutgoingMessages::SendTryToJoinMessage(dynamicJoin.world);
    LoadingScreenController::ShowLoading("", {.worldName = dynamicJoin.world});
}

void SendRequestFromWorld() {
    const auto onFail = Then([](WorldJoinResult refusal) {
        if (IsFinal(refusal)) return DynamicWorldJoinFailed(WorldJoinResult::WorldUnavailable);
        dynamicJoin.tries--;
        SceneLoader::ClearPotentialNewTargetValues();
    });
    dynamicJoin.isRequest = true;
    const WorldType type = ConfigData::GetWorldTypeByWorldName(dynamicJoin.world);
    SceneLoader::CheckIfWeCanGoFromWorldToWorld(dynamicJoin.world, dynamicJoin.entryPoint, onFail,
                                                ConfigData::IsWorldSpecialWorld(type),
                                                Then([](WorldJoinResult) { ResetDynamicJoin(); }));
}

void SendNextRequest() {
    if (dynamicJoin.tries < 1)
        DynamicWorldJoinFailed(WorldJoinResult::WorldUnavailable);
    else if (dynamicJoin.fromMainMenu)
        SendRequestFromMainMenu();
    else
        SendRequestFromWorld();
}
}  // namespace

void SceneLoader::JoinDynamicWorld(const std::string& worldName, const std::string& entryPoint, bool fromMainMenu) {
    if (dynamicJoin.isRunning)
        return LogError("Already joining a dynamic world ({},{}), abort.", dynamicJoin.world, dynamicJoin.entryPoint);
    SettleByteCoins();
    NetworkClient::joinWorldOnConnect1.clear();
    NetworkClient::joinWorldOnConnect2.clear();
    dynamicWorldForGetWorldRetry = worldName;
    const int tries = fromMainMenu ? maxTries + 1 : maxTries;
    dynamicJoin = {worldName, entryPoint, fromMainMenu, true, false, tries};
    SendNextRequest();
}

void SceneLoader::ClearPotentialNewTargetValues() {
    target = {};
    if (dynamicJoin.isRunning)
        SendNextRequest();
    else
        ResetDynamicJoin();
}

void SceneLoader::WorldJoinSuccess() {
    usedGroupPortalWorldName.clear();
    ForgetDynamicWorlds();
}

namespace {
// Joins the world again, as the server only sends worlds that have been joined.
void GoBackTo(const std::string& world) {
    SceneLoader::ClearPotentialNewTargetValues();
    Client()->ClearTryToJoinActions();
    SceneLoader::CheckIfWeCanGoFromWorldToWorld(world, "", Then([](WorldJoinResult) {
                                                    SceneLoader::ClearPotentialNewTargetValues();
                                                    SceneLoader::GoFromWorldToMainMenu();
                                                }));
}
}  // namespace

void SceneLoader::HandleGetWorldError(WorldJoinResult result) {
    const std::string portalWorld = std::exchange(usedGroupPortalWorldName, "");
    if (!portalWorld.empty() &&
        (result == WorldJoinResult::NotAllowed || result == WorldJoinResult::TooManyPlayersInWorld))
        return GoBackTo(portalWorld);
    if (getWorldRetries >= maxGetWorldTries) {
        const std::string world = TakeLastWorld();
        ForgetDynamicWorlds();
        return world.empty() ? GoFromWorldToMainMenu() : GoBackTo(world);
    }
    if (result == WorldJoinResult::ServerException || dynamicWorldForGetWorldRetry.empty()) {
        ForgetDynamicWorlds();
        return GoFromWorldToMainMenu();
    }
    getWorldRetries++;
    const std::string world = dynamicWorldForGetWorldRetry;
    JoinDynamicWorld(world, "", false);
}
