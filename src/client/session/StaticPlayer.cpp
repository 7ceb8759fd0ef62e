// The functions of the session's state that depend on the running world and the screens.
#include "model/player/StaticPlayer.h"

#include "base/Settings.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/SceneLoader.h"
#include "client/world/WorldController.h"
#include "features/chat/Chat.h"
#include "model/config/rules/WorldTypes.h"
#include "model/player/PlayerData.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
bool worldJoinRetryAttemptIsOk = true;    // a lost world may be rejoined automatically
bool changedServerOnPortalEntry = false;  // the way into a world led to another server
std::string lastWorldBeforeDisconnect;

// The world before a teleport is stored on the device: a phone may end the game during a run, and when the player
// starts it again, the server leads them back into that run.
std::string BeforeTeleportKey() {
    return "WorldBeforeTeleport" + (StaticPlayer::playerData ? StaticPlayer::playerData->playerId : "");
}
}  // namespace

void StaticPlayer::WorldJoinSuccess(const std::string& worldName) {
    SceneLoader::WorldJoinSuccess();
    lastWorldBeforeDisconnect = worldName;
    worldJoinRetryAttemptIsOk = true;
    changedServerOnPortalEntry = false;
    Settings::Device().Save();  // with the way back
}

void StaticPlayer::Disconnected() {
    if (const World* world = SessionState::world) lastWorldBeforeDisconnect = world->worldName;
}

bool StaticPlayer::MayRejoinWorld() { return worldJoinRetryAttemptIsOk; }
std::string StaticPlayer::GetLastWorld() {
    if (!worldJoinRetryAttemptIsOk) return "";
    if (lastWorldBeforeDisconnect.empty()) DisableWorldJoinRetryAttempts();
    return lastWorldBeforeDisconnect;
}

void StaticPlayer::DisableWorldJoinRetryAttempts() {
    lastWorldBeforeDisconnect.clear();
    worldJoinRetryAttemptIsOk = false;
}

void StaticPlayer::ClearLastWorlds() {
    lastWorldBeforeDisconnect.clear();
    Settings::Device().DeleteKey(BeforeTeleportKey());
}

void StaticPlayer::SetLastWorldBeforeTeleport() {
    if (const World* world = SessionState::world) Settings::Device().SetString(BeforeTeleportKey(), world->worldName);
}
std::string StaticPlayer::GetLastWorldBeforeTeleportString() {
    return Settings::Device().GetString(BeforeTeleportKey());
}
std::string StaticPlayer::GetAndResetLastWorldBeforeTeleport() {
    const std::string world = GetLastWorldBeforeTeleportString();
    Settings::Device().DeleteKey(BeforeTeleportKey());
    return ConfigData::CanWarpToWorld(world) ? world : "";  // a special world's run is over
}

void StaticPlayer::GoingFromPortalToAnotherWorld() {
    changedServerOnPortalEntry = false;
    SetLastWorldBeforeTeleport();
}
void StaticPlayer::ServerChanged() {
    Chat::ForgetClanMessages();
    changedServerOnPortalEntry = true;
}
bool StaticPlayer::DidServerChangeOnPortalFail() { return std::exchange(changedServerOnPortalEntry, false); }

BattleState StaticPlayer::GetCurrentBattleState() {
    const World* world = SessionState::world;
    const Player* avatar = ControllerHelper::worldController ? ControllerHelper::worldController->player : nullptr;
    return world && avatar ? world->GetBattleState(avatar->GetPlayerMapPointForServer()) : BattleState::Off;
}
