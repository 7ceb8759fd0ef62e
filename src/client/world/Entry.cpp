// Entering a world. The scene starts with an empty placeholder and asks the server for the world; when the model holds
// it, Build.cpp shows it and asks who else is there; when the server has sent everything, LocalPlayerReadyToPlay hides
// the loading screen.
#include "client/audio/AudioManager.h"
#include "client/audio/MountAudioUpdater.h"
#include "client/avatar/Player.h"
#include "client/avatar/PlayerPool.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/NetworkClient.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/hud/WorldTimeLeftBarUI.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/popups/Ask.h"
#include "client/view/BrindleCamera.h"
#include "client/view/FreeSpaceController.h"
#include "client/world/Presenter.h"
#include "client/world/WorldController.h"
#include "engine/scene/Node.h"
#include "features/chat/Chat.h"
#include "features/events/Events.h"
#include "model/config/Geometry.h"
#include "model/config/csv/Tables.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/text/TextManager.h"
#include "model/player/Condition.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/SessionRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/world/PositionConversions.h"
#include "model/world/World.h"

WorldController::WorldController() = default;
WorldController::~WorldController() = default;

void WorldController::Start() {
    ControllerHelper::Init();  // now that the whole scene exists
    AudioManager::Tell(&AudioManager::ResetSFXMute);
    lastPlayerActivityDateTime = DateTime::UtcNow();
    ConfigData::InitConfigData();
    world = std::make_unique<World>(ScenePresenter());
    SessionState::world = world.get();
    world->InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, NetworkClient::currentWorld, BasicWorldBiome::Forest);
    if (SessionState::connectionStatus == PlayerConnectionStatus::InMenus) {
        SessionState::connectionStatus = PlayerConnectionStatus::InLimbo;
        OutgoingMessages::SendGetWorldMessage(NetworkClient::currentWorld, NetworkClient::currentWorldEntryPointID,
                                              NetworkClient::currentWorldBiome);
    } else {
        StartRoutine(WaitForConnection());
    }
    MakeEffects();
    ClearTiles();  // the placeholder has none to show
    SetPlayer();
    StartRoutine(WaitForPlayer());
}

void WorldController::OnDestroy() {
    if (ControllerHelper::playerPool) ControllerHelper::playerPool->StoreAllPlayers();
    NetworkPlayers::ResetOtherPlayers();  // nobody is "here" in the menu
    Events::DestroyEventCreature(false);
}

Routine WorldController::WaitForConnection() {
    while (SessionState::connectionStatus != PlayerConnectionStatus::InMenus) {
        co_await Wait::Seconds(0.5);
    }
    SessionState::connectionStatus = PlayerConnectionStatus::JoiningRoom;
    OutgoingMessages::SendGetWorldMessage(NetworkClient::currentWorld, "", BasicWorldBiome::Forest);
}

// The avatar needs one fixed step before its position can be used.
Routine WorldController::WaitForPlayer() {
    co_await Wait::NextFixedStep();
    RestoreZoom();
    SelectTool(SelectedTool::Fist);
    if (ControllerHelper::freeSpaceController) ControllerHelper::freeSpaceController->Init();
    MarkStartTile();
    if (ControllerHelper::rootUI) ControllerHelper::rootUI->Init();
}

void WorldController::RestoreZoom() {
    const PlayerData* record = StaticPlayer::playerData.Get();
    if (record) ControllerHelper::brindleCamera->SetZoomValueTo(record->cameraZoomValue);
}

// No tiles are marked around the avatar until it leaves the one where it arrived.
void WorldController::MarkStartTile() {
    FreeSpaceController* marks = ControllerHelper::freeSpaceController;
    if (!marks) return;
    marks->SetPlayerInitMapPoint(player->GetPlayerMapPoint(),
                                 FreeSpaceController::cooldownToStopIsPlayerMovedOutFromInitMapPointCheckNormal);
}

// ------------------------------------------------------------------------------------------------ ready to play

// Suggests a pickaxe for mines. Returns false if there is nothing to suggest.
static bool SuggestPickaxe(WorldType type, const PlayerData& record) {
    std::string topic;
    if (type == WorldType::GeneratedMine &&
        !ConfigData::IsPickaxe(record.hotSpotsBlockTypes[AnimationHotSpots::TopArmItem]))
        topic = "ENABLE_MINING_PICKAXE";
    if (type == WorldType::VantoraMines && record.CanPlayerBuyFTUESoldItemID(FTUESoldItemID::MiningPickaxe))
        topic = "FTUE_MINING_PICKAXE";
    if (topic.empty() || !ControllerHelper::rootUI) return false;
    Ask({.topic = Text(topic + "_TITLE"),
         .body = Text(topic + "_DESC"),
         .mode = PopupMode::JustAction,
         .onYes =
             [isInBag = type == WorldType::GeneratedMine && record.HasValidMiningPickaxe()] {
                 if (isInBag) ControllerHelper::gameplayUI->GetInventoryControl()->ShowItems();
             },
         .analyticsKey = topic + "_TITLE"});
    return true;
}

void WorldController::LocalPlayerReadyToPlay() {
    LoadingScreenController::HideLoading();
    player->WearFlyingMountIfNeeded();
    const Vector2i mapPoint = ConvertWorldPointToMapPoint(player->node->Position().XY() + Vector2{0, 0.01f});
    const BlockType arrivedAt = world->GetBlockType(mapPoint);
    player->ActivatePortalInAnimation(arrivedAt);
    if (arrivedAt == BlockType::EntrancePortal) ActivateEntrancePortalAnimation(mapPoint);
    player->SetLocalRacingStatus(false);
    shouldCheckPlayerActivity = true;
    UpdateRightsIcons();
    StaticPlayer::WorldJoinSuccess(world->worldName);
    PlayerData* record = StaticPlayer::playerData;
    if (!record) return;
    ShowTimeLimit(*record);
    if (world->worldLightingType == LightingType::Mining && ControllerHelper::rootUI)
        ControllerHelper::rootUI->SetWorldLightingStartValues(LightingType::Mining);
    MountAudioUpdater::Follow(*player, record->hotSpotsBlockTypes[AnimationHotSpots::Mount]);
    if (!SuggestPickaxe(world->worldType, *record)) Chat::ShowOfflineMessages();
}

// In the worlds behind rifts only administrators may stay as long as they like.
void WorldController::ShowTimeLimit(PlayerData& record) {
    if (record.IsPlayerCurrentlyAdmin()) return;
    if (record.currentWorldType == WorldType::LoreWorld)
        Events::InstantiateRiftWorldParticles();
    else if (record.currentWorldType == WorldType::LoreWorld2 && PotionAtWork(record) == BlockType::PotionMilk)
        record.worldTimeLimitEndTimestamp = record.playerBuffEndTime.AddSeconds(-3);
    else
        return;
    WorldTimeLeftBarUI::SetWorldTimeLeftBarValues(Text("TIME_LEFT_PREFIX"), BrindleTime::Get(),
                                                  record.worldTimeLimitEndTimestamp);
    if (ControllerHelper::rootUI) ControllerHelper::rootUI->Open(Screen::WorldTimeLeftBarUI);
}

// ---------------------------------------------------------------------------------------------------- the avatar

void WorldController::SetPlayer() {
    Node* avatar = ControllerHelper::playerPool->GetNewMyPlayerSceneObject();
    avatar->SetPosition(ConvertMapPointToWorldPoint(world->playerStartPosition));
    player = avatar->GetComponent<Player>();
    player->isLocalPlayer = true;
    player->ResetForPlayerPool();
    ControllerHelper::brindleCamera->targetTransform = avatar;
    AddNameTag(false);
}

void WorldController::SetPlayerPosition() {
    Vector2i start = world->playerStartPosition;
    const std::string& entryPoint = NetworkClient::currentWorldEntryPointID;
    const WorldItem portal = entryPoint.empty() ? nullptr : world->GetPortalByEntryPointID(entryPoint);
    const auto place = portal ? world->GetWorldItemDataMapPoint(portal->itemId) : std::nullopt;
    if (place && world->CheckCanPlayerUsePortal(StaticPlayer::playerData.Get(), *place)) {
        start = *place;
        constexpr BlockSet vortexes{BlockType::VortexPortal, BlockType::AnniversaryPortal, BlockType::RiftPortal,
                                    BlockType::PortalCryptic};
        if (vortexes.Contains(portal->blockType)) player->lastMapPointInVortexPortal = start;
    }
    player->node->SetPosition(ConvertPlayerMapPointToWorldPoint(start));
    ControllerHelper::brindleCamera->ForceUpdatePosition(false);
}

// -------------------------------------------------------------------------------------------------------- places

Vector2 WorldController::ConvertMapPointToWorldPoint(Vector2i mapPoint) {
    return {tileSize * float(mapPoint.x), tileSize * float(mapPoint.y)};
}
Vector2 WorldController::ConvertPlayerMapPointToWorldPoint(Vector2i mapPoint) {
    return ConvertMapPointToWorldPoint(mapPoint) - Vector2{0, tileSize / 2};
}
Vector2i WorldController::ConvertWorldPointToMapPoint(Vector2 point) {
    return PositionConversions::ConvertWorldPointToMapPoint(point);
}
