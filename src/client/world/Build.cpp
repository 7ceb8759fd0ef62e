// Turns the model of the server's world into what the player sees and hears. That takes a few frames, so that the
// loading screen keeps moving, and ends by asking the server who else is there.
#include "base/Log.h"
#include "base/Random.h"
#include "client/avatar/AvatarTemplate.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/TutorialSteps.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/view/BackgroundController.h"
#include "client/view/BrindleCamera.h"
#include "client/view/NotchBlackBorders.h"
#include "client/view/SeededTreeView.h"
#include "client/view/TileAnimations.h"
#include "client/view/TileView.h"
#include "client/world/InfoTopics.h"
#include "client/world/WorldController.h"
#include "client/world/WorldFrame.h"
#include "engine/draw/Camera.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Node.h"
#include "features/chat/Chat.h"
#include "features/contest/Contest.h"
#include "features/fishing/Fishing.h"
#include "features/runs/Runs.h"
#include "features/signs/Signs.h"
#include "features/traps/Traps.h"
#include "features/tutorial/Tutorial.h"
#include "model/config/Device.h"
#include "model/config/Geometry.h"
#include "model/config/Limits.h"
#include "model/config/Process.h"
#include "model/config/rules/Locks.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextManager.h"
#include "model/data/FishingTournamentRules.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/ContestRequests.h"
#include "model/requests/MinigameRequests.h"
#include "model/requests/SessionRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
constexpr double longestSliceSeconds = 0.5;  // of building tiles between two frames

bool IsIn(WorldType type) { return StaticPlayer::playerData && StaticPlayer::playerData->currentWorldType == type; }

// The tutorial's world begins with a film, and has no music until that is over.
bool IsIntroDue() {
    return IsIn(WorldType::Tutorial2) && StaticPlayer::playerData->tutorialState <= TutorialState::TutorialPhase1;
}

void ShowProgress(const char* key, const std::vector<std::string>& values = {}) {
    if (!IsIn(WorldType::Tutorial2)) LoadingScreenController::SetText(Text(key, values));
}

void TrackEntry(const World& world) {
    if (ConfigData::IsDynamicWorld(world.worldName))
        NimbusAnalyticsHelper::TrackGoIntoDynamicWorld(ConfigData::GetWorldTypeByWorldName(world.worldName));
    else if (world.lockWorldDataHelper)
        NimbusAnalyticsHelper::TrackGoIntoWorldLockNormalWorld();
    else if (world.DoesWorldHaveSmallLocks())
        NimbusAnalyticsHelper::TrackGoIntoSmallLockNormalWorld();
    else
        NimbusAnalyticsHelper::TrackGoIntoEmptyNormalWorld();
}
}  // namespace

void WorldController::ReInit() {
    StopRoutine(building);
    building = StartRoutine(ReInitWorld());
}

Routine WorldController::ReInitWorld() {
    ClearTiles();
    EnterWorldType();
    Traps::InstantiateFogOfWar();
    InfoTopics::Update(*world);
    DateTime blocksLoadStartTime = BrindleTime::Get();
    for (int x = 0; x < world->worldSizeX; x++) {
        BuildColumn(x);
        const double slice = (BrindleTime::Get() - blocksLoadStartTime).TotalSeconds();
        if (slice <= longestSliceSeconds || IsIn(WorldType::Tutorial2)) continue;
        blocksLoadStartTime = BrindleTime::Get();
        ShowProgress("LOADING_X_OF_BLOCKS", {std::to_string(int(float(x) / float(world->worldSizeX) * 100))});
        co_await Wait::NextFrame();
    }
    if (IsIn(WorldType::VantoraStation)) ShowTrophies();
    ShowProgress("LOADING_BLOCKS_LOADED");
    co_await Wait::NextFrame();

    ShowProgress("LOADING_ITEMS");
    co_await Wait::EndOfFrame();

    DoCollectableBlocks(world->collectables);
    ShowProgress("LOADING_BG_AND_MUSIC");
    co_await Wait::EndOfFrame();

    SetBackground(world->worldBackground);
    ChangeWeather(world->worldWeatherType);
    ChangeLighting(world->worldLightingType);
    StartSound();
    InstantiatePerformanceTestBots();
    PlaceCamera();
    Traps::UpdateFogOfWarByPlayerMapPoint(world->playerStartPosition);
    MarkStartTile();
    PlaceDrawers();
    if (IsIntroDue()) {
        Tutorial::InstantiateIntroCinematics();
        const RootUI* screens = ControllerHelper::rootUI;
        if (ConfigData::useGameplayUIOffset && screens && screens->GetNotchBlackBorders())
            screens->GetNotchBlackBorders()->HideWithColor();
    }
    SessionState::connectionStatus = PlayerConnectionStatus::JoiningRoom;
    ShowProgress("LOADING_PLAYERS");
    co_await Wait::EndOfFrame();

    AskWhoIsThere();
    SetPlayerPosition();
    player->ResetAnimationsToIdle();
    FurnishWorld();
    TrackEntry(*world);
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
    if (const auto ambient = ambients.find(type); ambient != ambients.end()) world->ambientIndex = {ambient->second};
}

// ----------------------------------------------------------------------------------------------------------- tiles

// Removes everything that was shown, and fits the grids to the world's size.
void WorldController::ClearTiles() {
    ControllerHelper::tileAnimations->Clear();
    ControllerHelper::tileView->Resize(world->worldSizeX, world->worldSizeY);
    Physics::Resize(world->worldSizeX, world->worldSizeY);
    while (!trees.empty()) RemoveTreeVisualization(trees.begin()->first);
    openAfterTouchDelays.clear();
}

void WorldController::BuildColumn(int x) {
    for (Vector2i p{x, 0}; p.y < world->worldSizeY; p.y++) {
        ShowBackground(p);
        ShowBlock(p);
        ShowWater(p);
        ShowWiring(p);
        if (world->GetBlockType(p) != BlockType::Tree) continue;
        if (const SeedData* seed = world->GetSeedDataAt(p))
            SetupOrResetupVisualTree(p, *seed, false);
        else
            LogError("Fatal error: couldn't find seed data for already planted seed!");
    }
}

// The hub shows the winners of its contests. Those that aren't known yet are requested.
void WorldController::ShowTrophies() {
    const auto& anglers = FishingTournamentRules::tournamentWinners;
    const bool areOld = FishingTournamentRules::nextCacheReloadTimeTicks < BrindleTime::Get().ticks;
    if (!anglers || areOld)
        OutgoingMessages::SendGetFishingTournamentPrizesAndWinners(
            {.rules = areOld, .entryFees = areOld, .entryDurations = areOld, .prizes = areOld, .winners = true});
    else if (anglers->size() == 3)
        Fishing::SetFishTournamentTrophyText((*anglers)[0], (*anglers)[1], (*anglers)[2]);
    if (const auto& bestDressed = StaticPlayer::playerData->lastKnownBestSetWinner)
        Contest::SetBestSetTrophyText(*bestDressed);
    else
        OutgoingMessages::SendGetLatestBestSetWinnerMessage();
}

// ------------------------------------------------------------------------------------------------ around the tiles

void WorldController::StartSound() {
    if (StaticPlayer::playerData && !IsIn(WorldType::SecretBaseLaboratory)) PlayAmbient(world->ambientIndex);
    if (!IsIntroDue()) PlayMusic(world->musicIndex);
}

// Some layouts measure what a full world costs. Their avatars only stand there.
void WorldController::InstantiatePerformanceTestBots() {
    using enum WorldLayoutType;
    constexpr WorldLayoutType crowded[] = {
        PerformanceTestFull,   PerformanceTestFullWithoutCollectables,   PerformanceTestFullWithoutTrees,
        PerformanceTestMedium, PerformanceTestMediumWithoutCollectables, PerformanceTestMediumWithoutTrees};
    if (std::exchange(isPerformanceTestBotsInstantiated, true)) return;
    const bool standInARow = world->worldLayoutType == BasicWithBots;
    if (!standInARow && std::ranges::count(crowded, world->worldLayoutType) == 0) return;
    constexpr int reach = ConfigData::performanceBotsOffsetFromPlayer;
    for (int i = 1; i < ConfigData::playerMaxAmount; i++) {
        const Vector2i tile = world->playerStartPosition +
                              Vector2i{Random::Range(-reach, reach), standInARow ? 0 : Random::Range(-reach, reach)};
        const Vector2 aside = standInARow ? Vector2{Random::Range(-0.16f, 0.16f), -0.16f} : Vector2{};
        Node* avatar = MakeAvatar();
        avatar->SetActive(true);
        Player& bot = *avatar->GetComponent<Player>();
        bot.isLocalPlayer = false;
        bot.SetPlayerData(std::make_shared<PlayerData>());
        bot.MyStart();
        bot.ResetForPlayerPool();
        avatar->SetPosition(ConvertMapPointToWorldPoint(tile) + aside);
    }
}

// The backdrop is painted for the view from the world's first entrance at the default zoom; from there it slides to
// where the player really starts.
void WorldController::PlaceCamera() {
    BrindleCamera& camera = *ControllerHelper::brindleCamera;
    const auto lookFrom = [&](Vector2i mapPoint) {
        player->node->SetPosition(ConvertPlayerMapPointToWorldPoint(mapPoint));
        camera.SetBackgroundCameraOrthographicSize();
        camera.ForceUpdatePosition(false);
        return camera.node->Position().XY();
    };
    camera.SetZoomValueTo(ConfigData::defaultCameraZoomPercentage);
    const Vector2 paintedFor = lookFrom(world->GetWorldOriginalStartPosition());
    RestoreZoom();
    const Vector2 now = lookFrom(world->playerStartPosition);
    ControllerHelper::backgroundController->MoveParallax(now + camera.wantedOffset * 0.5f - paintedFor);
    camera.InitCameraParallax();
    camera.SetCameraBlackBordersOffset();
}

void WorldController::PlaceDrawers() {
    GameplayUI* hud = ControllerHelper::gameplayUI;
    if (!hud) return;
    if (InventoryControl* inventory = hud->GetInventoryControl()) {
        inventory->MoveToSavedPosition();
        inventory->UpdateCameraOffsetBasedOnPosition();
    }
    if (ChatControl* chat = hud->GetChatControl()) chat->MoveToSavedPosition();
    hud->SetupZoomSlider();
}

// The answer to the last request completes the entry.
void WorldController::AskWhoIsThere() {
    OutgoingMessages::RequestOtherPlayersFromWorld();
    NetworkPlayers::ResetOtherPlayers();
    OutgoingMessages::RequestAIPetsFromWorld();
    OutgoingMessages::RequestAIEnemiesFromWorld();
}

// Adds what only some worlds have, and what only some players see.
void WorldController::FurnishWorld() {
    world->UpdatePortalWOTWData(StaticPlayer::currentWotwName);
    node->GetOrAddComponent<WorldFrame>()->Surround(*world);
    if (world->worldLayoutType == WorldLayoutType::HalloweenTower) Runs::InstantiateHalloweenTowerFire();
    if (world->worldLayoutType == WorldLayoutType::JetRace) Runs::InstantiateJetRaceSaw();
    const PlayerData* record = StaticPlayer::playerData;
    if (record && record->IsWiringToolEquipped()) ActivateWiringLayer();
    Signs::UpdateGuestBooksAnimations();
}
