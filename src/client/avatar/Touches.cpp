// The local player's frame: reports, dying, and what the held use button and touches of the world do with the selected
// tool.
#include "client/avatar/Player.h"
#include "client/avatar/Strike.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/WorldButtonsUI.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/view/FreeSpaceController.h"
#include "client/view/WiringWireController.h"
#include "client/world/ToolRules.h"
#include "client/world/WorldController.h"
#include "engine/device/Input.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Clock.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Thumbs.h"
#include "features/chat/Chat.h"
#include "features/fishing/Fishing.h"
#include "features/pets/Pets.h"
#include "model/config/CommonValues.h"
#include "model/config/Limits.h"
#include "model/config/Times.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/rules/WorldTypes.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/BlockRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
int FingersDown() {
    return int(std::count_if(Input::Touches().begin(), Input::Touches().end(),
                             [](const Input::Touch& touch) { return touch.phase != Input::Phase::Ended; }));
}
bool HasPassed(DateTime time) { return time <= DateTime::UtcNow(); }

// Whether a touch begins on a character that can be talked to.
bool IsForSomebody(const Input::Touch& touch) {
    WorldButtonsUI* bubbles = ControllerHelper::worldButtonsUI;
    if (touch.phase != Input::Phase::Began || !bubbles || !ControllerHelper::mainCamera || !RootUI::IsWorldOnTop())
        return false;
    const Vector2 point = ControllerHelper::mainCamera->ScreenToScene(touch.position);
    return bubbles->Address(WorldController::ConvertWorldPointToMapPoint(point));
}

// Whether there is a player here, or a tile that can be dug, built on or opened: a touch of it is never taken for a
// button next to it.
bool IsWithinReach(Vector2 screenPoint) {
    const WorldController* controller = ControllerHelper::worldController;
    const Player* avatar = controller ? controller->player.Get() : nullptr;
    if (!avatar || !controller->world || !ControllerHelper::mainCamera) return false;
    const Vector2 point = ControllerHelper::mainCamera->ScreenToScene(screenPoint);
    const Vector2i mapPoint = WorldController::ConvertWorldPointToMapPoint(point);
    const int reach =
        std::max(ConfigData::GetPlayerRange(StaticPlayer::playerData),
                 ConfigData::GetBlockRange(avatar->GetTopArmBlockType(), controller->world->ruleWeaponAllowedRange));
    const bool isNear = World::IsMapPointNearEnough(mapPoint, avatar->GetPlayerMapPointForServer(), reach);
    return (isNear && controller->world->IsMapPointInWorld(mapPoint)) ||
           !NetworkPlayers::GetNearEnoughPlayerIdFromTouchPosition(point, mapPoint).empty();
}
const Background ENTRY{IsWithinReach};
}  // namespace

void Player::Update() {
    const bool acts = isLocalPlayer && SessionState::connectionStatus == PlayerConnectionStatus::InRoom;
    // Also while the avatar appears: a key that is pressed then counts afterwards, like a button on the screen.
    if (acts && RootUI::IsWorldOnTop() && !InputField::IsTyping()) ReadKeys();
    if (isPortalAnimationActive) return UpdatePortalAnimation();
    CheckInvertedControls();
    CheckSkinColorByWeapon();
    if (!acts) return;

    SendMovementOrPingToServerIfNeeded();
    if (std::abs(velocity.x) > 0.0005f || std::abs(velocity.y) > 0.0005f) FreeSpaceController::ForceUpdate();
    if (shouldDoLevelUpEffects && CheckShouldDoLevelUpEffects()) shouldDoLevelUpEffects = false;
    if (isDead || isWaitingDeath || waitingRespawn)
        UpdateDying();
    else
        UpdateActions();
    EndFrame();
}

void Player::UpdateActions() {
    if (playerPoisonedCooldown > 0) jumpButton = false;
    if (bananaFarmTimeCounter > ConfigData::bananaFarmMaxTime) useButton = false;  // nobody can be playing any more
    if (useButton) bananaFarmTimeCounter += Clock::deltaTime;
    if (IsFishing() || IsTrading()) return;
    if (useButton && RootUI::IsWorldOnTop())
        HitWithUseButton();
    else if (FingersDown() > 0)
        HandleTouches();
}

void Player::EndFrame() {
    const int fingers = FingersDown();
    if (fingers <= 1) doMultitouchActionTimeCounter = 0;
    SetPupils();
    UpdateEyeLids();
    isForceTopArmRotateDone = false;

    if (fingers == 0) {
        LetGoOfForgottenButtons();
        shouldCheckDoActionMultiple = shouldCheckDoActionMultipleTouchesFlag = false;
        wrenchTouchIsDone = wiringTouchIsDone = false;
        shouldCheckDoAction = true;
    } else if (fingers > 1) {
        shouldCheckDoActionMultipleTouchesFlag = shouldCheckDoAction = true;
    } else if (std::exchange(shouldCheckDoActionMultipleTouchesFlag, false)) {
        shouldCheckDoActionMultiple = shouldCheckDoAction = true;
    }
    skipFirstFallPlayerDust = false;
    if (!isDead) CheckDeathByCollider();
}

bool Player::IsTrading() const { return InventoryControl::IsTradeOpen(); }

// --- Fingers on the world

void Player::HandleTouches() {
    for (const Input::Touch& touch : Input::Touches())
        if (touch.phase == Input::Phase::Began && !Pointers::IsOnInterface(touch.finger))
            ControllerHelper::worldController->seededTile.reset();
    if (!shouldCheckDoAction) return;
    // A finger that began on the interface doesn't act on the world, wherever it slides, until all are up again. A
    // second finger does: the thumb may be holding a button to run.
    if (!shouldCheckDoActionMultipleTouchesFlag)
        for (const Input::Touch& touch : Input::Touches())
            if (Pointers::IsOnInterface(touch.finger) &&
                (shouldCheckDoActionMultiple || touch.phase == Input::Phase::Began)) {
                shouldCheckDoAction = shouldCheckDoActionMultiple = false;
                return;
            }
    const int fingers = FingersDown();
    if (fingers > 2) return;
    if (fingers == 2) {
        constexpr float timeToTellFromZooming = 0.2f;
        doMultitouchActionTimeCounter += Clock::deltaTime;
        if (doMultitouchActionTimeCounter < timeToTellFromZooming || leftButtonUp || rightButtonUp || jumpButtonUp)
            return;
    }
    for (const Input::Touch& touch : Input::Touches())
        if (touch.phase != Input::Phase::Ended && !Pointers::IsOnInterface(touch.finger)) {
            if (IsForSomebody(touch)) return void(shouldCheckDoAction = false);
            return ActWithSelectedTool(touch.position);
        }
}

namespace {
struct Placing {
    SelectedTool tool;
    InventoryItemType itemType;
    LayerType layer;
};
constexpr Placing placings[] = {
    {SelectedTool::SetBlockLayer, InventoryItemType::Block, LayerType::Block},
    {SelectedTool::SetBlockBackgroundLayer, InventoryItemType::BlockBackground, LayerType::Background},
    {SelectedTool::SetBlockWaterLayer, InventoryItemType::BlockWater, LayerType::Water},
    {SelectedTool::SetBlockWiringLayer, InventoryItemType::BlockWiring, LayerType::Wiring},
};
}  // namespace

void Player::ActWithSelectedTool(Vector2 screenPosition) {
    WorldController* controller = ControllerHelper::worldController;
    if (!controller || !ControllerHelper::mainCamera || !RootUI::IsWorldOnTop()) return;
    const Vector2 point = ControllerHelper::mainCamera->ScreenToScene(screenPosition);
    const Vector2i mapPoint = WorldController::ConvertWorldPointToMapPoint(point);
    const BlockType item = controller->currentSelectedBlockType;
    const auto holds = [&](InventoryItemType type) { return myPlayerData->IsItemAvailable({item, type}); };

    const SelectedTool tool = controller->selectedTool;
    switch (tool) {
        case SelectedTool::Fist: return Pets::AwaitShortTap(point) ? void() : TapWithFist(point, mapPoint);
        case SelectedTool::ToolWrench:
            if (!std::exchange(wrenchTouchIsDone, true)) ToolWrenchAction(point, mapPoint);
            return;
        case SelectedTool::ToolWiring:
            if (!std::exchange(wiringTouchIsDone, true)) ControllerHelper::wiringWireController->Tap(mapPoint);
            return;
        case SelectedTool::None: return;
        default: break;
    }
    // All other tools have a short cooldown, which starts even if the attempt fails.
    if (!myPlayerData || !HasPassed(myPlayerData->timeWhenPlayerCanDoNextPlaceBlock)) return;
    myPlayerData->timeWhenPlayerCanDoNextPlaceBlock = DateTime::UtcNow().AddSeconds(ConfigData::cooldownToPlaceBlock);

    for (const Placing& placing : placings)
        if (placing.tool == tool) {
            // When the last pet of its kind has just been placed, a tap can touch it at once.
            if (!holds(placing.itemType)) return void(Pets::AwaitShortTap(point));
            if (!CanPlaceHere(item)) return;
            if (controller->SetBlockWithTool(item, mapPoint, ThrowTime(mapPoint), placing.layer))
                ThrowPlacedBlock({item, placing.itemType}, mapPoint);
            return;
        }
    if (tool == SelectedTool::SetSeed && holds(InventoryItemType::Seed))
        controller->SetSeedWithTool(item, mapPoint, ThrowTime(mapPoint));
    if (!holds(InventoryItemType::Consumable)) return;
    if (tool == SelectedTool::Recall) RecallWithTool(item, mapPoint);
    if (tool == SelectedTool::Bait) Fishing::SetBaitWithTool(item, mapPoint);
    if (tool == SelectedTool::ThrownMessage) Chat::SetThrownMessageWithTool(item, mapPoint);
}

// Takes back the topmost layer.
void Player::RecallWithTool(BlockType item, Vector2i mapPoint) {
    const World& world = *SessionState::world;
    if (const auto layer = ToolRules::TopLayer(world, *myPlayerData, mapPoint))
        ControllerHelper::worldController->SetRecallWithTool(item, world.GetBlockType(mapPoint, *layer), mapPoint,
                                                             *layer);
}

bool Player::CanPlaceHere(BlockType item) const {
    return ConfigData::CanPlaceBlockByWorldType(SessionState::world->worldType, item);
}

void Player::ThrowPlacedBlock(InventoryKey key, Vector2i mapPoint) {
    myPlayerData->RemoveItemsFromInventory(key);
    ThrowItem(key.blockType, ControllerHelper::worldController->selectedTool,
              WorldController::ConvertMapPointToWorldPoint(mapPoint));
    FreeSpaceController::ForceUpdate();
}

// --- Hits

// During a battle, only the blocks that take part in it can be hit.
bool Player::HitLayers(BlockHit& hit) {
    WorldController& controller = *ControllerHelper::worldController;
    const World& world = *SessionState::world;
    const BlockType block = world.GetBlockType(hit.mapPoint);
    bool isBattle = ConfigData::ShouldUseBattleHitModeByWorldType(world.worldType);
    if (!isBattle) world.IsBattleOn(hit.mapPoint, &isBattle);
    if (isBattle) {
        if (!ConfigData::ShouldHitBlockWhenBattleIsOn(block)) return false;
        hit.doNotDestroy = ConfigData::ShouldNotDestroyBlockWhenBattleIsOn(block);
        return controller.MineBlockWithTool(hit);
    }
    for (const LayerType layer : {LayerType::Wiring, LayerType::Water, LayerType::Block, LayerType::Background})
        if (controller.MineBlockWithTool(hit, layer)) return true;
    return false;
}

bool Player::StartHitCooldown() {
    if (!myPlayerData || !HasPassed(myPlayerData->timeWhenPlayerCanDoNextHit)) return false;
    myPlayerData->timeWhenPlayerCanDoNextHit =
        DateTime::UtcNow().AddSeconds(ConfigData::GetCooldownToUseFist(cooldownToUseFistMultiplier));
    return true;
}

int Player::Reach() const {
    return ConfigData::GetBlockRange(GetTopArmBlockType(), SessionState::world->ruleWeaponAllowedRange);
}

// The button strikes ahead: first at players and creatures on the avatar's own tile, then on each tile ahead at these
// or at a block, and last at the block on its own tile.
void Player::HitWithUseButton() {
    if (!StartHitCooldown()) {
        ShowStrikingFace();
        SetPupilsDirection(Direction::Right);
        return;
    }
    const int reach = Reach();
    const Vector2i here = currentPlayerMapPoint;
    Vector2i target = here;
    const auto strikes = [&](Vector2i mapPoint, bool alsoBlocks) {
        target = mapPoint;
        BlockHit hit{mapPoint, GetTopArmBlockType(), HitTime(mapPoint)};
        return StrikeSomebody({mapPoint, hit.toolBlockType, {}, GetPlayerCenterPoint(), here, lastPlayerDirection}) ||
               (alsoBlocks && HitLayers(hit));
    };
    bool hasHit = false;
    if (DoesTutorialAllowHit()) {
        hasHit = strikes(here, false);
        for (int i = 0; i < reach && !hasHit; i++) hasHit = strikes(GetNextPlayerPositionBasedOnLookDirection(i), true);
        BlockHit own{here, GetTopArmBlockType(), HitTime(here)};
        if (!hasHit && HitLayers(own)) {
            target = here;
            hasHit = true;
        }
    }
    if (!hasHit) {
        target = GetNextPlayerPositionBasedOnLookDirection(reach - 1);
        OutgoingMessages::SendHitAirMessage(target);
    }
    ShowStrike(target, 0);
    SetPupilsDirection(Direction::Right);
}

void Player::TapWithFist(Vector2 point, Vector2i mapPoint) {
    if (!DoesTutorialAllowHit(mapPoint)) return;
    const bool isNear = World::IsMapPointNearEnough(mapPoint, GetPlayerMapPointForServer(), Reach());
    if (!StartHitCooldown()) return AimAt(mapPoint, isNear);

    BlockHit hit{mapPoint, GetTopArmBlockType(), HitTime(mapPoint), true};
    const bool hasHit = StrikeSomebody({mapPoint, hit.toolBlockType, point}) || HitLayers(hit);
    if (!isNear)
        return ChangeFaceToHitPointIsTooFarWithTimeToKeepOn(mapPoint,
                                                            ConfigData::forceKeepHeadTimeWhenPlayerHitPointIsTooFar);
    if (!hasHit) OutgoingMessages::SendHitAirMessage(mapPoint);
    CheckIfShouldFlipPlayer(mapPoint);
    ShowStrike(mapPoint, CountRotatingTopArmAngle(mapPoint));
    SetPupilsDirection(CountPupilsDirection(mapPoint));
}

// Between two hits the avatar already turns towards the next target.
void Player::AimAt(Vector2i mapPoint, bool isNear) {
    if (!isNear) return ChangeFaceToHitPointIsTooFar(mapPoint);
    CheckIfShouldFlipPlayer(mapPoint);
    if (ConfigData::GetBlockHandItemType(GetTopArmBlockType()) == HandItemType::Gun) {
        RotateTopArm(CountRotatingTopArmAngle(mapPoint));
        isForceTopArmRotateDone = true;
    }
    ShowStrikingFace();
    SetPupilsDirection(CountPupilsDirection(mapPoint));
}
