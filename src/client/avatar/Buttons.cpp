// What the player holds down: buttons on the screen, and the keys bound to them.
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/TutorialSteps.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/view/FreeSpaceController.h"
#include "client/world/WorldController.h"
#include "engine/device/Input.h"
#include "engine/draw/Camera.h"
#include "features/fishing/Fishing.h"
#include "model/config/Economy.h"
#include "model/config/Times.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/SessionState.h"
#include "model/world/SeedData.h"
#include "model/world/World.h"

namespace {
using enum UIActionButtonName;
struct Binding {
    Key key;
    UIActionButtonName button;
};
constexpr Binding bindings[] = {
    {Key::Left, MoveLeftButton}, {Key::Right, MoveRightButton}, {Key::Up, JumpButton},
    {Key::A, MoveLeftButton},    {Key::D, MoveRightButton},     {Key::W, JumpButton},
    {Key::Space, JumpButton},    {Key::Control, UseButton},     {Key::E, UseButton},
};
bool IsHeldByKey(UIActionButtonName button) {
    return std::any_of(std::begin(bindings), std::end(bindings),
                       [&](const Binding& each) { return each.button == button && Input::IsHeld(each.key); });
}
bool LacksRightsAt(Vector2i tile) {
    const WorldController& controller = *ControllerHelper::worldController;
    return controller.selectedTool != SelectedTool::ToolWrench && controller.world->IsMapPointInWorld(tile) &&
           controller.world->GetBlockType(tile) == BlockType::None &&
           !controller.CanSetCheckByLocks(tile, controller.currentSelectedBlockType, false);
}
bool IsBeginner() { return StaticPlayer::playerData && !StaticPlayer::playerData->HasCompletedIntroTutorial(); }
}  // namespace

// With an item selected, the use key applies it to the nearest marked tile ahead. While the key is held, farther tiles
// are out of reach: a running avatar fills one tile after another, but one that stands doesn't put up two doors. The
// use button on the screen always strikes, as a finger can tap the tile instead.
void Player::ReadKeys() {
    const FreeSpaceController* tiles = ControllerHelper::freeSpaceController;
    // Also true while the avatar appears: the item is used as soon as the avatar can act.
    const bool usesItem = IsHeldByKey(UseButton) && tiles && !isDead && !isWaitingDeath && !IsFishing() &&
                          !IsTrading() &&
                          FreeSpaceController::AreTilesMarkedFor(ControllerHelper::worldController->selectedTool);
    const bool isNew = Input::WasPressed(Key::Control) || Input::WasPressed(Key::E);
    if (isNew) useKeyReach = usesItem ? tiles->Range() : 0;
    for (int distance = 0; usesItem && CanUseButtons() && distance < useKeyReach; distance++) {
        const SelectedTool tool = ControllerHelper::worldController->selectedTool;
        Vector2i ahead = GetNextPlayerPositionBasedOnLookDirection(distance);
        if (tool == SelectedTool::Bait || tool == SelectedTool::ThrownMessage) ahead.y--;  // the water lies lower
        // Tiles without building rights are never marked. A new key press tries them anyway, so that the player learns
        // why.
        if (!tiles->IsMarked(ahead) && !(isNew && LacksRightsAt(ahead))) continue;
        useKeyReach = tool == SelectedTool::ToolWrench ? 0 : distance + 1;
        ActWithSelectedTool(
            ControllerHelper::mainCamera->SceneToScreen(WorldController::ConvertMapPointToWorldPoint(ahead)));
        break;
    }
    for (const Binding& binding : bindings) {
        if (Input::WasPressed(binding.key) && !(usesItem && binding.button == UseButton)) OnButtonDown(binding.button);
        if (Input::WasReleased(binding.key) && !IsHeldByKey(binding.button)) OnButtonUp(binding.button);
    }
}

// Called while no finger is on the screen: then only keys can hold a button.
void Player::LetGoOfForgottenButtons() {
    if (!IsHeldByKey(Swapped(MoveLeftButton))) leftButton = fishingLeftButton = false;
    if (!IsHeldByKey(Swapped(MoveRightButton))) rightButton = fishingRightButton = false;
    if (!IsHeldByKey(JumpButton)) jumpButton = false;
    if (!IsHeldByKey(UseButton)) useButton = false;
}

void Player::OnButtonDown(UIActionButtonName button) {
    if (isWaitingDeath) return;
    bananaFarmTimeCounter = 0;
    if (ControllerHelper::networkClient && IsBeginner()) {
        if (!DoesTutorialAllow(button)) return;
    } else {
        button = Swapped(button);
        if (IsFishing()) return OnFishingButtonDown(button);
    }
    switch (button) {
        case MoveLeftButton: leftButton = leftButtonDown = true; break;
        case MoveRightButton: rightButton = rightButtonDown = true; break;
        case JumpButton:
            if (isStunnedBeforeTime)
                shouldActivateJumpButtonFlags = true;
            else if (playerPoisonedCooldown <= 0)
                jumpButton = jumpButtonDown = true;
            break;
        case UseButton: useButton = true; break;
    }
}

// While fishing, left and right pull at the fish; jump and use hook it when it bites, and land it.
void Player::OnFishingButtonDown(UIActionButtonName button) {
    if (button == MoveLeftButton) fishingLeftButton = true;
    if (button == MoveRightButton) fishingRightButton = true;
    if (button == JumpButton || button == UseButton) Fishing::ActionButtonPressed();
}

void Player::OnButtonUp(UIActionButtonName button) {
    bananaFarmTimeCounter = 0;
    const bool counts = !IsFishing();
    switch (Swapped(button)) {
        case MoveLeftButton:
            leftButton = fishingLeftButton = false;
            leftButtonUp |= counts;
            break;
        case MoveRightButton:
            rightButton = fishingRightButton = false;
            rightButtonUp |= counts;
            break;
        case JumpButton:
            jumpButton = shouldActivateJumpButtonFlags = false;
            jumpButtonUp |= counts;
            break;
        case UseButton: useButton = false; break;
    }
}

// --- The tutorial in the first world: each step only allows the buttons that it teaches

bool Player::DoesTutorialAllow(UIActionButtonName button) const {
    const ForcedTutorialStep step = Tutorial::currentStep;
    const PlayerData& beginner = *StaticPlayer::playerData;
    switch (button) {
        case MoveLeftButton: return beginner.DoesTutorialAllowMoveLeft(step);
        case MoveRightButton: return beginner.DoesTutorialAllowMoveRight(step);
        case JumpButton: return beginner.DoesTutorialAllowJump(step) && !isStunnedBeforeTime;
        case UseButton:
            return beginner.DoesTutorialAllowHitByButton(step, currentPlayerMapPoint,
                                                         GetNextPlayerPositionBasedOnLookDirection(0));
    }
    return false;
}

bool Player::DoesTutorialAllowHit() const {
    if (!IsBeginner()) return true;
    const ForcedTutorialStep step = Tutorial::currentStep;
    return std::ranges::any_of(std::array{0, 1}, [&](int distance) {
        const Vector2i ahead = GetNextPlayerPositionBasedOnLookDirection(distance);
        return StaticPlayer::playerData->DoesTutorialAllowHitByButton(step, currentPlayerMapPoint, ahead) &&
               SessionState::world->GetBlockType(ahead) == ConfigData::newPlayerInitBlock;
    });
}

bool Player::DoesTutorialAllowHit(Vector2i mapPoint) const {
    if (!IsBeginner()) return true;
    const BlockType block = SessionState::world->GetBlockType(mapPoint);
    const SeedData* seed = block == BlockType::Tree ? SessionState::world->GetSeedDataAt(mapPoint) : nullptr;
    return (seed ? seed->blockType : block) == ConfigData::newPlayerInitBlock &&
           StaticPlayer::playerData->DoesTutorialAllowHitByTap(Tutorial::currentStep, currentPlayerMapPoint, mapPoint);
}

UIActionButtonName Player::Swapped(UIActionButtonName button) const {
    if (!isInvertedControls) return button;
    return button == MoveLeftButton ? MoveRightButton : button == MoveRightButton ? MoveLeftButton : button;
}

void Player::StopPlayer() {
    static_cast<PlayerButtonState&>(*this) = {};
    normalizedHorizontalSpeed = lastNormalizedHorizontalSpeed = 0;
}

void Player::OnPause(bool paused) {
    if (paused && isLocalPlayer) static_cast<PlayerButtonState&>(*this) = {};
}
