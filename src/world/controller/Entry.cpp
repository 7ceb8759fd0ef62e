// Entering a world. The scene starts with an empty placeholder and asks the server for the world; when the model holds
// it, ReInit shows it, puts the avatar at its start and asks who else is there; when the server has told everything,
// LocalPlayerReadyToPlay lifts the curtain.
#include "audio/AudioManager.h"
#include "base/Log.h"
#include "config/Geometry.h"
#include "config/Process.h"
#include "config/csv/Tables.h"
#include "config/rules/Hits.h"
#include "config/rules/Locks.h"
#include "config/rules/WorldTypes.h"
#include "config/text/TextManager.h"
#include "engine/draw/Camera.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Node.h"
#include "net/client/ControllerHelper.h"
#include "net/client/LoadingScreenController.h"
#include "net/client/NetworkClient.h"
#include "net/requests/SessionRequests.h"
#include "player/avatar/Player.h"
#include "player/avatar/PlayerPool.h"
#include "player/avatar/remote/NetworkPlayers.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "ui/framework/RootUI.h"
#include "ui/hud/GameplayUI.h"
#include "ui/inventory/InventoryControl.h"
#include "ui/popups/BluePopupUI.h"
#include "world/controller/Debris.h"
#include "world/controller/InfoTopics.h"
#include "world/controller/LooseItems.h"
#include "world/controller/Presenter.h"
#include "world/controller/WorldController.h"
#include "world/controller/WorldFrame.h"
#include "world/model/PositionConversions.h"
#include "world/model/World.h"
#include "world/view/BackgroundController.h"
#include "world/view/BrindleCamera.h"
#include "world/view/FreeSpaceController.h"
#include "world/view/HitEffectAnimation.h"
#include "world/view/SeededTreeView.h"
#include "world/view/TileAnimations.h"
#include "world/view/TileView.h"

// Both are defined here because destroying the unique_ptr to the world needs the whole type World,
// which this place includes.
WorldController::WorldController() = default;
WorldController::~WorldController() = default;

void WorldController::Start() {
    ControllerHelper::Init();  // now that the whole scene stands
    if (ControllerHelper::audioManager) ControllerHelper::audioManager->ResetSFXMute();
    lastPlayerActivity = MonotonicSeconds();
    ConfigData::InitConfigData();
    world = std::make_unique<World>(ScenePresenter());
    // The controller owns the world; the session gets a bare pointer, which is good for as long as
    // this controller keeps that world.
    SessionState::world = world.get();
    // The placeholder gives BuildTiles a size and SetPlayer a start position before the server has
    // answered.
    world->InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, NetworkClient::currentWorld, BasicWorldBiome::Forest);
    // With the connection ready the world is asked for at once. In any other state a routine waits
    // for it, while the scene is built around the placeholder all the same.
    if (SessionState::connectionStatus == PlayerConnectionStatus::InMenus) {
        SessionState::connectionStatus = PlayerConnectionStatus::InLimbo;
        OutgoingMessages::SendGetWorldMessage(NetworkClient::currentWorld, NetworkClient::currentWorldEntryPointID,
                                              NetworkClient::currentWorldBiome);
    } else {
        StartRoutine(WaitForConnection());
    }
    // The effects come first, as ReInit later hands the loose items to one of them. The avatar
    // follows the tiles and needs the world for its start position.
    MakeEffects();
    BuildTiles();
    SetPlayer();
    StartRoutine(WaitForPlayer());
}

// What the scene's tiles alone don't show.
void WorldController::MakeEffects() {
    // T is deduced from the Ref that is passed in, so a single lambda makes effects of different
    // classes, each on a child node of its own.
    const auto make = [this]<class T>(const char* name, Ref<T>& effect) {
        effect = Node::Create(name, node)->AddComponent<T>();
    };
    make("LooseItems", looseItems);
    make("Debris", debris);
    for (Ref<HitEffectAnimation>& flash : hitFlashes) make("HitFlash", flash);
    FollowTileAnimations();
}

void WorldController::OnDestroy() {
    // The avatars are borrowed from a pool and go back to it when the scene ends. The pool itself
    // may be gone by then.
    if (ControllerHelper::playerPool) ControllerHelper::playerPool->StoreAllPlayers();
    if (spirit) DestroyEventCreature(false);
}

// Looks twice a second whether the connection has reached the menus, and only then moves the state
// on and asks for the world.
Routine WorldController::WaitForConnection() {
    while (SessionState::connectionStatus != PlayerConnectionStatus::InMenus) {
        co_await Wait::Seconds(0.5);
    }
    SessionState::connectionStatus = PlayerConnectionStatus::JoiningRoom;
    OutgoingMessages::SendGetWorldMessage(NetworkClient::currentWorld, "", BasicWorldBiome::Forest);
}

// The avatar takes a step before anybody asks where it is.
Routine WorldController::WaitForPlayer() {
    co_await Wait::NextFixedStep();
    RestoreZoom();
    SelectTool(SelectedTool::Fist);
    // Init goes before MarkStartTile, which hands the same object its first tile.
    if (ControllerHelper::freeSpaceController) ControllerHelper::freeSpaceController->Init();
    MarkStartTile();
    if (ControllerHelper::rootUI) ControllerHelper::rootUI->Init();
}

void WorldController::RestoreZoom() {
    const PlayerData* record = StaticPlayer::playerData.Get();
    // Without a player record the zoom stays as it is.
    if (record) ControllerHelper::brindleCamera->SetZoomValueTo(record->cameraZoomValue);
}

// Nothing is offered around the avatar until it leaves the tile where it arrived.
void WorldController::MarkStartTile() {
    FreeSpaceController* marks = ControllerHelper::freeSpaceController;
    if (!marks) return;
    marks->SetPlayerInitMapPoint(player->GetPlayerMapPoint(),
                                 FreeSpaceController::cooldownToStopIsPlayerMovedOutFromInitMapPointCheckNormal);
}

// ------------------------------------------------------------------------------------------------- the world is here

void WorldController::ReInit() {
    // This comes before StartSound, which reads the world type from the record and the ambient
    // index from the world, both set here.
    EnterWorldType();
    InfoTopics::Update(*world);
    BuildTiles();
    node->GetOrAddComponent<WorldFrame>()->Surround(*world);
    ShowLockAreas();
    DoCollectableBlocks(world->collectables);
    SetBackground(world->worldBackground);
    ChangeWeather(world->worldWeatherType);
    ChangeLighting(world->worldLightingType);
    StartSound();
    // The background has been chosen by now, and this puts it in its place. It also moves the
    // avatar to the start, from where AskWhoIsThere may take it on to a portal.
    PlaceCamera();
    AskWhoIsThere();
}

void WorldController::EnterWorldType() {
    PlayerData* record = StaticPlayer::playerData.Get();
    if (!record) return;
    record->ResetHealth();
    const WorldType type = record->currentWorldType = ConfigData::GetWorldTypeByWorldName(world->worldName);
    if (type != WorldType::VantoraStation) OutgoingMessages::SendLocationStatusUpdate(world->worldName);
    static const std::map<WorldType, int> ambients{{WorldType::NetherWorld, 0},
                                                   {WorldType::DeepNether, 1},
                                                   {WorldType::SecretBaseLaboratory, 2},
                                                   {WorldType::GeneratedMine, 3}};
    // These four types replace the ambient index that came with the world; the others keep theirs.
    if (const auto ambient = ambients.find(type); ambient != ambients.end()) world->ambientIndex = {ambient->second};
    if (type == WorldType::NetherWorld || type == WorldType::DeepNether || type == WorldType::GeneratedMine)
        InstantiateFogOfWar();
}

// Runs once for the placeholder and again for the real world, so it first clears what the earlier
// build left. The view and the physics get their new size before the loop, since showing a tile
// writes into both.
void WorldController::BuildTiles() {
    const Vector2i size{world->worldSizeX, world->worldSizeY};
    ControllerHelper::tileView->Resize(size.x, size.y);
    Physics::Resize(size.x, size.y);
    ControllerHelper::tileAnimations->Clear();
    // The nodes are destroyed while the map still leads to them; clearing it alone would leave the
    // old trees standing in the scene. An entry can be empty if its node is already gone.
    for (const auto& [place, tree] : trees)
        if (tree) DestroyNow(tree->node);
    trees.clear();
    for (Vector2i p; p.x < size.x; p.x++)
        for (p.y = 0; p.y < size.y; p.y++) {
            ShowBackground(p);
            ShowBlock(p);
            ShowWater(p);
            ShowWiring(p);
        }
    // ShowBlock passes trees by, so they are set up here from their seeds. A tree without a seed
    // is logged and stays unseen, and the rest go on.
    for (const Vector2i tree : world->GetMapPointsOfBlockType(BlockType::Tree)) {
        if (const SeedData* seed = world->GetSeedDataAt(tree))
            SetupOrResetupVisualTree(tree, *seed, false);
        else
            LogError("Fatal error: couldn't find seed data for already planted seed!");
    }
}

void WorldController::StartSound() {
    const PlayerData* record = StaticPlayer::playerData.Get();
    const WorldType type = record ? record->currentWorldType : WorldType::Default;
    if (record && type != WorldType::SecretBaseLaboratory) PlayAmbient(world->ambientIndex);
    // Without a record the type is Default, so the first half is true and `record` isn't read. For
    // Tutorial2 a record surely exists, and the music waits until the first phase is over.
    if (type != WorldType::Tutorial2 || record->tutorialState > TutorialState::TutorialPhase1)
        PlayMusic(world->musicIndex);
}

// The backdrop is painted for the view from the world's first entrance at the usual zoom; from there it slides to where
// the player really begins.
void WorldController::PlaceCamera() {
    BrindleCamera& camera = *ControllerHelper::brindleCamera;
    // This truly moves the avatar and the camera, it doesn't just work out a place. The second
    // call therefore leaves both at the player's start, and swapping the calls would leave them at
    // the entrance.
    const auto lookFrom = [&](Vector2i mapPoint) {
        player->node->SetPosition(ConvertPlayerMapPointToWorldPoint(mapPoint));
        camera.SetBackgroundCameraOrthographicSize();
        camera.ForceUpdatePosition(false);
        return camera.node->Position().XY();
    };
    // The reference view needs the usual zoom and the real one the player's, so the zoom is set
    // before each look; lookFrom then fits the background camera to it.
    camera.SetZoomValueTo(ConfigData::defaultCameraZoomPercentage);
    const Vector2 paintedFor = lookFrom(world->GetWorldOriginalStartPosition());
    RestoreZoom();
    const Vector2 now = lookFrom(world->playerStartPosition);
    // If the picture was painted for (3, 2), the camera is now at (5, 2) and the wanted offset is
    // (0, 1), the backdrop moves to (2, 0.5).
    ControllerHelper::backgroundController->ReInitPosition(now + camera.wantedOffset * 0.5f - paintedFor);
    camera.InitCameraParallax();
    camera.SetCameraBlackBordersOffset();
    MarkStartTile();
}

void WorldController::AskWhoIsThere() {
    SessionState::connectionStatus = PlayerConnectionStatus::JoiningRoom;
    LoadingScreenController::SetText(TextManager::GetLocalizedText("LOADING_PLAYERS"));
    OutgoingMessages::RequestOtherPlayersFromWorld();
    NetworkPlayers::ResetOtherPlayers();
    OutgoingMessages::RequestAIPetsFromWorld();
    OutgoingMessages::RequestAIEnemiesFromWorld();
    // The avatar stood at the world's start so far. If the player came by way of a portal, this
    // takes it there.
    SetPlayerPosition();
    player->ResetAnimationsToIdle();
    world->UpdatePortalWOTWData(StaticPlayer::currentWotwName);
    const PlayerData* record = StaticPlayer::playerData.Get();
    if (record && record->IsWiringToolEquipped()) ActivateWiringLayer();
    if (record && record->clanId == world->clanID && record->IsClanQuestPersonalNotificationNeeded())
        UpdateClanQuestBotShowNewIconFlag(true);
    UpdateGuestBooksAnimations();
}

// Mines are no fun with bare hands.
static void SuggestPickaxe(WorldType type, const PlayerData& record) {
    const bool hasNone =
        !ConfigData::GetIsBlockDurabilityItem(record.hotSpotsBlockTypes[AnimationHotSpots::TopArmItem]);
    // A generated mine asks whether the top arm holds an item with durability, the Vantora mines
    // whether the offer can still be bought. Any other case leaves the topic empty, and no popup
    // opens.
    const std::string topic =
        type == WorldType::GeneratedMine && hasNone ? "ENABLE_MINING_PICKAXE"
        : type == WorldType::VantoraMines && record.CanPlayerBuyFTUESoldItemID(FTUESoldItemID::MiningPickaxe)
            ? "FTUE_MINING_PICKAXE"
            : "";
    if (topic.empty() || !ControllerHelper::rootUI) return;
    // The popup gets its texts before the screen is opened.
    BluePopupUI::SetPopupValue(PopupMode::JustClose, topic + "_TITLE", TextManager::GetLocalizedText(topic + "_TITLE"),
                               TextManager::GetLocalizedText(topic + "_DESC"));
    ControllerHelper::rootUI->OnOrOffMenu(Screen::BluePopupUI);
}

void WorldController::LocalPlayerReadyToPlay() {
    LoadingScreenController::HideLoading();
    player->WearFlyingMountIfNeeded();
    // The avatar's position is on the lower edge of its tile, half a tile below the centre. For
    // row 5 that is 4.5 tiles up, right between rows 4 and 5, so a small lift makes sure of row 5.
    const Vector2i mapPoint = ConvertWorldPointToMapPoint(player->node->Position().XY() + Vector2{0, 0.01f});
    const BlockType arrivedAt = world->GetBlockType(mapPoint);
    player->ActivatePortalInAnimation(arrivedAt);
    if (arrivedAt == BlockType::EntrancePortal) ActivateEntrancePortalAnimation(mapPoint);
    player->SetLocalRacingStatus(false);
    shouldCheckPlayerActivity = true;
    UpdateRightsIcons();
    if (const GameplayUI* hud = ControllerHelper::gameplayUI) hud->inventoryControl->MoveToSavedPosition();
    StaticPlayer::WorldJoinSuccess(world->worldName);
    if (world->worldLightingType == LightingType::Mining && ControllerHelper::rootUI)
        ControllerHelper::rootUI->SetWorldLightingStartValues(LightingType::Mining);
    if (const PlayerData* record = StaticPlayer::playerData) SuggestPickaxe(world->worldType, *record);
}

// ---------------------------------------------------------------------------------------------------- the avatar

void WorldController::SetPlayer() {
    // An avatar from the pool may have been used before, so it is marked as the local one and
    // reset to the start tile before the camera follows it.
    Node* avatar = ControllerHelper::playerPool->GetNewMyPlayerSceneObject();
    avatar->SetPosition(ConvertMapPointToWorldPoint(world->playerStartPosition));
    player = avatar->GetComponent<Player>();
    player->SetIsLocalPlayer(true);
    player->ResetForPlayerPool(world->playerStartPosition);
    ControllerHelper::brindleCamera->targetTransform = avatar;
    AddNameTag();
}

// Puts the avatar at the portal with the wanted entry point. It falls back to the world's start if
// no entry point is set, no portal has it, its place isn't found or the player may not use it.
void WorldController::SetPlayerPosition() {
    Vector2i start = world->playerStartPosition;
    const std::string& entryPoint = NetworkClient::currentWorldEntryPointID;
    const WorldItem portal = entryPoint.empty() ? nullptr : world->GetPortalByEntryPointID(entryPoint);
    const auto place = portal ? world->GetWorldItemDataMapPoint(portal->itemId) : std::nullopt;
    if (place && world->CheckCanPlayerUsePortal(StaticPlayer::playerData.Get(), *place)) {
        start = *place;
        constexpr BlockSet vortexes{BlockType::VortexPortal, BlockType::AnniversaryPortal, BlockType::RiftPortal,
                                    BlockType::PortalCryptic};
        // The avatar remembers this tile as the vortex it was last in, since it arrives standing
        // in one.
        if (vortexes.Contains(portal->blockType)) player->lastMapPointInVortexPortal = start;
    }
    // The camera is moved along at once, so that it doesn't stay at the place the avatar has just
    // left.
    player->node->SetPosition(ConvertPlayerMapPointToWorldPoint(start));
    ControllerHelper::brindleCamera->ForceUpdatePosition(false);
}

// -------------------------------------------------------------------------------------------------------- places

Vector2 WorldController::ConvertMapPointToWorldPoint(Vector2i mapPoint) {
    return {tileSize * float(mapPoint.x), tileSize * float(mapPoint.y)};
}
// An avatar's position is at its feet, so it is half a tile lower: (3, 2) gives 3 and 1.5 times
// the tile size. Turning this back into a tile needs a small lift, as in LocalPlayerReadyToPlay.
Vector2 WorldController::ConvertPlayerMapPointToWorldPoint(Vector2i mapPoint) {
    return ConvertMapPointToWorldPoint(mapPoint) - Vector2{0, tileSize / 2};
}
Vector2i WorldController::ConvertWorldPointToMapPoint(Vector2 point) {
    return PositionConversions::ConvertWorldPointToMapPoint(point);
}
