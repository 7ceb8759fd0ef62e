// The way into a world: the server accepts or refuses the join, or names the server that owns the world; then it sends
// the world itself, the other players and the enemies.
#include "base/Log.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/session/NetworkClient.h"
#include "client/session/SceneLoader.h"
#include "client/session/WornItemReset.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/world/WorldController.h"
#include "engine/scene/Scene.h"
#include "features/cards/Cards.h"
#include "model/bson/BSONFields.h"
#include "model/config/rules/Prices.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/requests/SessionRequests.h"
#include "model/transport/AsynchronousClient.h"
#include "model/transport/Lzma.h"
#include "model/world/World.h"
#include "model/world/WorldLoader.h"

using namespace MessageReading;

namespace {
// ------------------------------------------------------------------------------------------------- the join's answer

void TakeRefusalReasons(const BSONObject& message, PlayerData& player) {
    std::int32_t ban = 0;
    if (message.ContainsKey("BPl")) BSONFields::Reading(message)("BPl", ban)(NetStrings::BanState, player.banState);
    player.isPlayerBanned = ban == 1 && (player.banState == "Universal" || player.banState == "World");
    player.banEndDate = {};
    if (player.isPlayerBanned) player.banEndDate = DateTime::FromTicks(message[NetStrings::Timestamp].int64Value());
    if (player.isPlayerBanned && player.banState == "Universal")
        BSONFields::Reading(message)("BPUR", player.banUniversalReason);
    if (message.ContainsKey("WarnPlayer"))
        BSONFields::Reading(message)(NetStrings::ReasonForWarning, player.reasonForWarning);
}

void HandleRefusedJoin(const BSONObject& message, WorldJoinResult result) {
    if (StaticPlayer::playerData) TakeRefusalReasons(message, Me());
    if (Client().tryToJoinFailed) Client().tryToJoinFailed(result);
}

// If this join has created the world, it costs gems, depending on the biome.
void PayForNewWorld(const BSONObject& message) {
    NetworkClient::currentWorldBiome = BasicWorldBiome::Forest;
    const BSONValue* biome = message.Find(NetStrings::WorldBiome);
    if (!biome || biome->stringValue().empty()) return;
    NetworkClient::currentWorldBiome = BasicWorldBiome(std::clamp(biome->int32Value(), 0, int(BasicWorldBiome::Alien)));
    Me().UseGemsIfPossible(ConfigData::GetBiomeGenerationPrice(NetworkClient::currentWorldBiome));
}

void HandleWorldJoinMessage(const BSONObject& message) {
    const auto result = WorldJoinResult(message[NetStrings::JoinResponse].int32Value() & 0xFF);
    if (result != WorldJoinResult::Ok) return HandleRefusedJoin(message, result);

    std::string worldName;
    BSONFields::Reading(message)(NetStrings::WorldNameKey, worldName);
    if (!worldName.empty()) {
        PayForNewWorld(message);
        NetworkClient::currentWorld = worldName;
        if (MainMenuLogic* menu = MainMenuLogic::GetInstance()) menu->selectedWorldName = worldName;
    }
    if (Client().tryToJoinSuccess) {
        if (PlayerData* player = StaticPlayer::playerData) {
            player->SetAdminWantsToEditWorld(false);
            player->SetAdminWantsToGoThroughDoors(false);
            player->SetModWantsToGoThroughDoors(false);
            player->SetModUsedTeleportDuringSession(false);
        }
        return Client().tryToJoinSuccess(result);
    }
    if (!message.ContainsKey("CwID")) return;
    LogWarning("the server accepted a portal that the client no longer waits for");
    (ControllerHelper::rootUI ? SceneLoader::GoFromWorldToWorld : SceneLoader::GoFromMainMenuToWorld)(
        NetworkClient::currentWorld, "");
}

// ---------------------------------------------------------------------------------- another server owns the world

void GiveUpRedirect(HardReconnectReason reason, const char* textKey) {
    NetworkClient::joinWorldOnConnect1.clear();
    NetworkClient::joinWorldOnConnect2.clear();
    Client().HardReconnectLater(reason, Text(textKey), 2);
}

// The first attempt goes to the other server; if it fails, the next ones go to the usual one.
Routine Connect(NetworkClient& client, int attempts) {
    for (int i = 0; i < attempts; i++) {
        client.Reconnect();
        while (client.IsConnecting()) {
            co_await Wait::NextFrame();
        }
        if (client.tcpConnectionOpenedCorrectly) co_return;
    }
    GiveUpRedirect(HardReconnectReason::GetWorldFailServerConnection, "ERROR_FAILED_TO_CONNECT_SERVER");
}

void FollowRedirect(const BSONObject& message, const std::string& entryPoint, int attempts) {
    LogInfo("The world seems to be owned by another server, call there!");
    StaticPlayer::ServerChanged();
    AsynchronousClient::serverReconnectAddress = message[NetStrings::OwnerIPKey].stringValue();
    NetworkClient::joinWorldOnConnect1 = message[NetStrings::WorldNameKey].stringValue();
    NetworkClient::joinWorldOnConnect2 = entryPoint;
    if (Client().playerConnectionStatus == PlayerConnectionStatus::JoiningRoom) {
        LogError("GETWORLD FAILED. Should never happen like this.");
        return GiveUpRedirect(HardReconnectReason::GetWorldFailHard, "ERROR_CLIENT_OUT_OF_SYNC");
    }
    if (message.ContainsKey(NetStrings::ErrorReason)) {
        LoadingScreenController::SetText(Text("LOADING_FREE_SERVER"));
        SessionState::serverConnectAttempts++;
    }
    Client().StartRoutine(Connect(Client(), attempts));
}

void HandleOtherOwnerIPMessage(const BSONObject& message) { FollowRedirect(message, "", 5); }
void HandleOtherOwnerIPCustomJoinMessage(const BSONObject& message) {
    FollowRedirect(message, message["CwID"].stringValue(), 1);
}

// -------------------------------------------------------------------------------------------------- the world itself

enum class Load { GoesOn, Done, Failed };
Load TakeStep(WorldLoader& loader) {
    try {
        const Load result = loader.Step() ? Load::GoesOn : Load::Done;
        const std::string textKey = loader.LoadingText();
        if (!textKey.empty()) LoadingScreenController::SetText(Text(textKey));
        return result;
    } catch (...) {
        LogException("reading the world");
        return Load::Failed;
    }
}

// Reads the document in steps, and lets a frame be drawn in between when it is time for one. The world's scene may end
// during that.
Routine LoadWorld(NetworkClient& client, Ref<WorldController> controller, BSONObject document) {
    constexpr double secondsPerFrame = 0.01;
    WorldLoader loader(*controller->world, document);
    double frameDue = MonotonicSeconds() + secondsPerFrame;
    Load state = TakeStep(loader);
    for (; state == Load::GoesOn; state = TakeStep(loader)) {
        if (MonotonicSeconds() < frameDue) continue;
        co_await Wait::NextFrame();
        if (!controller) co_return;
        frameDue = MonotonicSeconds() + secondsPerFrame;
    }
    if (state == Load::Done)
        controller->ReInit();
    else
        client.DoHardReconnect(HardReconnectReason::WorldLoadFailHard);
}

void HandleGetWorldMessage(const BSONObject& document) {
    Client().ClearTryToJoinActions();
    ResetPlayerHotSpots(document, false);
    Client().StartRoutine(LoadWorld(Client(), ControllerHelper::worldController, document));
}

void HandlePackedWorld(const BSONObject& message) {
    const BSONValue* packed = message.Find(NetStrings::WorldKey);
    if (!packed) return;
    BSONObject document = WorldLoader::ReadDocument(DecodeLzmaAlone(packed->binaryValue()));
    for (const char* key : {NetStrings::ResetHotSpots, NetStrings::ResetWeaponHotSpot})
        if (const BSONValue* value = message.Find(key)) document.Set(key, *value);
    HandleGetWorldMessage(document);
}

void HandleGetWorldError(const BSONObject& message) {
    // With a reason, the session ends after the text was shown. Without one, SceneLoader decides where to go.
    struct Reaction {
        const char* text;
        std::optional<HardReconnectReason> reason;
    };
    static const std::map<WorldJoinResult, Reaction> reactions = {
        {WorldJoinResult::TooManyPlayersInWorld, {"LOADING_WORLD_FULL", {}}},
        {WorldJoinResult::MaintenanceStarting, {"MAINTENANCE_STARTING", HardReconnectReason::MaintenanceBreak}},
        {WorldJoinResult::NotValidWorldName, {"INVALID_WORLD_NAME", {}}},
        {WorldJoinResult::AdminLockedWorld, {"LOADING_WORLD_LOCKED", {}}},
        {WorldJoinResult::WorldUnavailable, {"ERROR_FAILED_TO_LOAD_WORLD", HardReconnectReason::WorldLoadFail}},
        {WorldJoinResult::IncorrectServerAddress, {"LOADING_WORLD_OTHERSERVER", {}}},
        {WorldJoinResult::ServerException, {"LOADING_WORLD_FAILED_RETRIEVE", {}}},
        {WorldJoinResult::AlreadyHere, {"PLEASE_WAIT", {}}},
        {WorldJoinResult::NotAllowed, {"JOINFAIL_NOT_ALLOWED", {}}},
    };
    const BSONValue* response = message.Find(NetStrings::JoinResponse);
    const auto result = WorldJoinResult(response ? response->int32Value() & 0xFF : 0);
    const auto found = reactions.find(result);
    const Reaction reaction = !response ? Reaction{"ERROR_FAILED_TO_LOAD_WORLD", HardReconnectReason::WorldLoadFailHard}
                              : found != reactions.end()
                                  ? found->second
                                  : Reaction{"ERROR_FAILED_TO_LOAD_WORLD", HardReconnectReason::WorldLoadFailMainMenu};
    if (reaction.reason) return Client().HardReconnectLater(*reaction.reason, Text(reaction.text), 2);
    LoadingScreenController::SetText(Text(reaction.text));
    if (result == WorldJoinResult::NotValidWorldName)
        SceneLoader::GoFromWorldToMainMenu();
    else if (result != WorldJoinResult::AlreadyHere)
        SceneLoader::HandleGetWorldError(result);
}

// ------------------------------------------------------------------------------------------------ who else is there

void RequestOtherPlayersCompleted(const BSONObject&) {
    Client().playerConnectionStatus = PlayerConnectionStatus::InRoom;
    SessionState::specialFlag = false;
    PlayerData* player = StaticPlayer::playerData;
    if (player) {
        player->giftBoxesAccessed.clear();
        player->deathCounter = 0;
    }
    if (!player || player->currentWorldType != WorldType::Tutorial2)
        LoadingScreenController::SetText(Text("LOADING_COWS"));
}

void RequestAIEnemySpawnsCompleted(const BSONObject&) {
    if (Client().playerConnectionStatus != PlayerConnectionStatus::InRoom) {
        LogError("Called RequestAIEnemySpawns at a wrong time! Abort.");
        LoadingScreenController::HideLoading();
        return Client().DoHardReconnect(HardReconnectReason::FailedToLoadAI);
    }
    if (StaticPlayer::playerData) StaticPlayer::playerData->worldLoadArgs.clear();
    OutgoingMessages::ReadyToPlay();
    if (ControllerHelper::worldController) ControllerHelper::worldController->LocalPlayerReadyToPlay();
    Client().actionOnReadyToPlay.Fire();
}

// The server makes idle players leave. That doesn't interrupt a match, unless the player is leaving already.
void HandleWorldLeft(const BSONObject& message) {
    const bool mustGo = LoadingScreenController::IsLoading() || Get(message, NetStrings::forced, false);
    if (!mustGo && MultiplayerMinigameUtility::KeepsPlayerInWorld()) return;
    SceneLoader::PlayerLeftWorldForMainMenu();
}

const MessageTable ENTRY{
    {"TTjW", Needs::Nothing, HandleWorldJoinMessage},
    {"OoIP", Needs::Nothing, HandleOtherOwnerIPMessage},
    {"OoIPC", Needs::Nothing, HandleOtherOwnerIPCustomJoinMessage},
    {"Gw", Needs::World, HandleGetWorldMessage},
    {"GWC", Needs::World, HandlePackedWorld},
    {"GetWorldError", Needs::Nothing, HandleGetWorldError},
    {"rOP", Needs::Nothing, RequestOtherPlayersCompleted},
    {"rAI", Needs::Nothing, RequestAIEnemySpawnsCompleted},
    {"LW", Needs::Nothing, HandleWorldLeft},
};
}  // namespace
