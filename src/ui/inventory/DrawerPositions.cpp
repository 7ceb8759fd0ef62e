// Where the inventory drawer stands: its places, the drag, and how it covers the display's buttons on its way up. All
// heights are those of the drawer in its parent, whose middle is that of the screen.
#include <algorithm>

#include "audio/AudioManager.h"
#include "base/Settings.h"
#include "config/Device.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/ScrollView.h"
#include "net/client/ControllerHelper.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "ui/framework/RootUI.h"
#include "ui/hud/GameplayUI.h"
#include "ui/inventory/BeltControl.h"
#include "ui/inventory/InventoryControl.h"
#include "ui/popups/ShowOverUI.h"

using State = UIDrawerVisibilityState;

int InventoryControl::GetBeltHeight() const { return beltControl ? beltControl->GetBeltHeightInPixels() : 0; }
// Turns a height in pixels from the bottom of the screen into a drawer height. With a limit of
// 700, a screen of 1000 and a scale of 2, it gives (700 - 500) / 2 = 100.
float InventoryControl::GetMaxInventoryY() const { return (maxInventoryY - screenHeight / 2) / inventoryScale; }
float InventoryControl::GetInventoryBGWidth() const {
    return float(ScreenScale::GetWidthInPixels(inventoryBG->GetRectangle()));
}

// With a screen of 1000, a scale of 1, a belt of 60 and a button 40 high standing at 0, Hidden is
// at -500, Invisible at -600, Quick at -440 and FullScreen at 460.
void InventoryControl::SetVisibilityStates() {
    const float belt = float(GetBeltHeight()) / inventoryScale;
    StateY(State::Hidden) = -screenHeight / 2 / inventoryScale - drawButton->GetLocalPos().y;
    StateY(State::Invisible) = StateY(State::Hidden) - drawButton->GetHeight() - belt;
    StateY(State::Quick) = StateY(State::Hidden) + belt;
    StateY(State::FullScreen) = screenHeight / 2 / inventoryScale - drawButton->GetHeight();
    // Has to come after Quick, which bounds the fade point from below, and before the next line,
    // which reads that point.
    UpdateFadeVisibilityButtonStates();
    const float fade = StateY(State::FadePoint);
    // Lies 40 percent of the way down from the fade point to Quick: between 60 and -440 that is
    // -140.
    StateY(State::KeyboardShortcutButton) = fade - 0.4f * (fade - StateY(State::Quick));
}

// The rows of buttons stand at heights of the screen; the movement buttons ride on top of the drawer.
void InventoryControl::UpdateFadeVisibilityButtonStates() {
    if (!parentUi) return;
    // How far the movement buttons reach above the belt. Taking it off a row's height gives the
    // drawer position at which those buttons, and not the drawer itself, arrive at that row.
    const float riders = (parentUi->GetMovementButtonsHeight() - float(GetBeltHeight())) / inventoryScale;
    const auto heightBelow = [&](int row) {
        return (parentUi->GetUIElementPointYPosition(row) - screenHeight / 2) / inventoryScale - riders;
    };
    // These two limits keep Quick, FadePoint and MaxDrag in ascending order even on a low screen.
    // RowsToShow and the clamp in GetDrawerYLerpValue depend on it.
    StateY(State::FadePoint) = std::max(heightBelow(4), StateY(State::Quick));
    StateY(State::MaxDrag) = std::max(heightBelow(0), StateY(State::FadePoint));
    rowPoints = {heightBelow(3), heightBelow(2), heightBelow(1)};
}

// How far up the list may go: until its last row is in view.
void InventoryControl::CalculateYLimit() {
    const PlayerData* player = StaticPlayer::playerData;
    const bool isBeginner = player && !player->HasCompletedIntroTutorial();
    // The division drops the remainder, so this is one more than the number of full rows. With 5
    // slots to a row, 22 slots give 5 rows, and 25 give 6, the last of them empty. Beginners get a
    // single row.
    const int rows = isBeginner ? 1 : (playerSlotAmount + slotsPerRow) / slotsPerRow;
    const float pitch = float(slotSizeInPixels) + inventoryGridLayoutGroup->spacing.y;
    // The belt takes up room below the list, and half a row is added so that the last one stands
    // clear of the edge.
    maxInventoryY = float(rows) * pitch + float(GetBeltHeight()) + pitch / 2;
}

// --- Covering the display

int InventoryControl::RowsToShow(float y) const {
    if (y < GetUIDrawerStateLocalY(State::KeyboardShortcutButton) || y < GetUIDrawerStateLocalY(State::FadePoint))
        return 5;
    if (y >= GetUIDrawerStateLocalY(State::MaxDrag)) return 0;
    return int(std::count_if(rowPoints.begin(), rowPoints.end(), [&](float point) { return y < point; })) + 1;
}

void InventoryControl::DoTweenBasedOnInventoryDrawerPos() {
    const float y = Y(), highest = GetUIDrawerStateLocalY(State::MaxDrag);
    const float room = GetUIDrawerStateLocalY(State::FullScreen) - highest;
    const bool covers = y >= highest;
    // The share of the way from MaxDrag to FullScreen, used as the full inventory's alpha. With
    // these at 300 and 460, a drawer at 380 gives 80 / 160 = 0.5. If there is no room between
    // them, it jumps from 0 to 1 and avoids a division by zero.
    const float delta = covers && room > 0 ? std::min(1.0f, (y - highest) / room) : covers ? 1.0f : 0.0f;
    FadeOrShowButtons(RowsToShow(y), !covers, forceButtonAlphaState || delta >= 1);
    MoveActionButtons(y < GetUIDrawerStateLocalY(State::Quick));
    SetScrollHeight(y);
    // During a trade the rows and the scroll height still follow the drawer, but the full
    // inventory's alpha is left alone.
    if (tradeOverlayOpen || !parentUi) return;
    isFading = delta > 0;
    parentUi->SetFullInventoryAlpha(delta);
}

// Sends the state for the current height to every row again, even to those that are already
// recorded as being in it.
void InventoryControl::ForceCurrentFadeState() {
    const int rows = RowsToShow(Y());
    FadeOrShowButtons(rows, rows > 0, true);
}

void InventoryControl::FadeOrShowButtons(int rows, bool showAction, bool forced) {
    if (!parentUi) return;
    for (int row = 0; row < int(topButtonsShown.size()); row++) {
        const bool show = row < rows;
        // This runs again and again while the drawer moves, so a tween is started only for a row
        // whose state changes, unless the caller forces it.
        if (topButtonsShown[std::size_t(row)] == show && !forced) continue;
        topButtonsShown[std::size_t(row)] = show;
        parentUi->SetFadeLevelForTopHudButtonsTween(row, show ? 1 : 0, show, forceButtonAlphaState);
    }
    if (actionButtonsShown != showAction || forced) {
        actionButtonsShown = showAction;
        parentUi->SetFadeLevelForActionButtonsTween(showAction ? 1 : 0, showAction, forceButtonAlphaState);
    }
    // The flag serves one pass only. Without a parent the method has returned before this, so the
    // flag then waits for the next call.
    forceButtonAlphaState = false;
}

void InventoryControl::MoveActionButtons(bool forceZero) {
    const float above = Y() - GetUIDrawerStateLocalY(State::Quick);
    // The drawer's height is in scaled units and the buttons are moved in pixels, hence the
    // multiplication. Below Quick the caller forces 0, so they do not sink with the drawer.
    if (parentUi) parentUi->SetYForMovementAndActionButtons(forceZero ? 0 : above * inventoryScale);
}

void InventoryControl::SetScrollHeight(float y) {
    const float seen = (y - GetUIDrawerStateLocalY(State::Quick)) * inventoryScale;
    inventoryScroll->node->rectangle->SetHeight(std::max(0.0f, seen));
}

// --- Coming to rest

void InventoryControl::CheckElementPositions() {
    if (!drawerHiddenByUI) {
        const float y = Y(), belt = float(GetBeltHeight()) / inventoryScale;
        const float closed = GetUIDrawerStateLocalY(State::Hidden), quick = GetUIDrawerStateLocalY(State::Quick);
        // Snapping during a drag or a tween would fight with that movement, so both have to be
        // over.
        if (!isDragging && !drawerParent->IsTweening()) {
            // A trade needs the drawer, so while its overlay is open the drawer neither closes nor
            // opens fully here; only Quick still attracts it.
            if (y < closed + belt / 2 && drawerVisibilityState != State::Hidden && !tradeOverlayOpen) {
                drawerParent->Hide();
                drawerVisibilityState = State::Hidden;
            } else if (y > GetUIDrawerStateLocalY(State::MaxDrag) && drawerVisibilityState != State::FullScreen &&
                       !tradeOverlayOpen) {
                GoTo(State::FullScreen, End::AllCallbacks);
            } else if (y > quick - belt / 2 && y < quick + 0.625f * belt && drawerVisibilityState != State::Quick) {
                GoTo(State::Quick, End::AllCallbacks);
            }
        }
        SetButtonArrow();
        DoTweenBasedOnInventoryDrawerPos();
    }
    // Also runs while another screen hides the drawer, so the camera's offset keeps following it.
    UpdateCameraOffsetBasedOnPosition();
}

void InventoryControl::OnDrawerBeginDrag(const PointerEvent& event) {
    if (drawerHiddenByUI) return;
    UIDrawer::OnDrawerBeginDrag(event);
    invitation.Rest(doubleArrow->GetComponent<Image>());
    ShowOverUI::Hide();
}

void InventoryControl::OnInventoryDrag(const PointerEvent& event) {
    const PlayerData* player = StaticPlayer::playerData;
    if (drawerHiddenByUI || !isDragging || (player && !player->HasCompletedIntroTutorial())) return;
    drawerParent->ActivateObjects(true);
    // A trade lets the drawer be pulled down no further than Quick. Upwards it stops at the end of
    // the list or at FullScreen, whichever is lower.
    const float lowest =
        tradeOverlayOpen ? GetUIDrawerStateLocalY(State::Quick) : GetUIDrawerStateLocalY(State::Invisible);
    const float highest = std::min(GetMaxInventoryY(), GetUIDrawerStateLocalY(State::FullScreen));
    const Node* parent = node->Parent();
    const float wanted = parent->ToScene().PointBack({0, event.position.y - dragStartYPos}).y;
    // A short list can put the highest place below the lowest, and std::clamp is undefined for
    // bounds in the wrong order, so the upper one is raised to meet the lower.
    drawerParent->SetLocalPos({drawerParent->GetLocalPos().x, std::clamp(wanted, lowest, std::max(lowest, highest))});
    DoTweenBasedOnInventoryDrawerPos();
    UpdateCameraOffsetBasedOnPosition();
}

void InventoryControl::OnDrawerEndDrag(const PointerEvent& event) {
    // OnDrawerBeginDrag turns a drag away while the drawer is hidden by another screen, so the end
    // of a drag that never began has to be ignored.
    if (isDragging) UIDrawer::OnDrawerEndDrag(event);
}

void InventoryControl::MakeHandle(TouchArea* area) {
    area->beginDrag.Add(this, [this](const PointerEvent& event) { OnDrawerBeginDrag(event); });
    area->drag.Add(this, [this](const PointerEvent& event) { OnInventoryDrag(event); });
    area->endDrag.Add(this, [this](const PointerEvent& event) { OnDrawerEndDrag(event); });
}

void InventoryControl::DrawerButtonClicked() {
    const PlayerData* player = StaticPlayer::playerData;
    if (player && !player->HasCompletedIntroTutorial()) return;
    if (tradeOverlayOpen && drawerVisibilityState == State::Quick) return;  // a trade needs it
    UIDrawer::DrawerButtonClicked();
    ShowOverUI::Hide();
}

void InventoryControl::MoveToKeyboardShortcutPosition() {
    const PlayerData* player = StaticPlayer::playerData;
    if (!player || !player->HasCompletedIntroTutorial() || !ShouldWeHandleButtonPress() || drawerParent->IsTweening() ||
        isDragging)
        return;
    if (AudioManager* audio = ControllerHelper::audioManager) audio->PlayButtonClick();
    ShowOverUI::Hide();
    // Relies on the order of the enum: a drawer at Quick or lower opens, one in a later state
    // closes.
    const bool opens = drawerVisibilityState <= State::Quick;
    const float highest = std::min(GetUIDrawerStateLocalY(State::KeyboardShortcutButton), GetMaxInventoryY());
    if (opens) {
        // The end of a short list may lie below the shortcut's place, and then the drawer goes
        // only that far, but never lower than Quick. The target is a height and not a state, so
        // the state is set separately.
        GoTo(std::max(highest, GetUIDrawerStateLocalY(State::Quick)), End::AllCallbacks);
        drawerVisibilityState = State::KeyboardShortcutButton;
    } else {
        GoTo(State::Hidden, End::AllCallbacks);
    }
    SetButtonArrow();
}

// --- The place that the device remembers

void InventoryControl::StorePosition(float y) {
    // The fraction is cut off, so -420.7 is stored as -420. MoveToSavedPosition allows for that
    // difference of less than one.
    ConfigData::inventoryDrawerPosition = int(y);
    Settings::Device().SetInt(ConfigData::inventoryPosSettingSaveKey, ConfigData::inventoryDrawerPosition);
}
void InventoryControl::SavePosition() {
    const PlayerData* player = StaticPlayer::playerData;
    const bool knowsDrawers = player && player->HasCompletedIntroTutorial();
    // While another screen hides the drawer, its present height says nothing about the player's
    // choice, so the one saved beforehand is stored. Before the tutorial is done, the stored place
    // is the closed one.
    StorePosition(!knowsDrawers      ? GetUIDrawerStateLocalY(State::Hidden)
                  : drawerHiddenByUI ? drawerStateSavedLocalY
                                     : Y());
}
void InventoryControl::SetAndSavePosition(State state) {
    drawerStateSavedLocalY = GetUIDrawerStateLocalY(State::Hidden);
    GoTo(state, End::Plain, true);
    StorePosition(GetUIDrawerStateLocalY(state));
}

void InventoryControl::MoveToSavedPosition() {
    static constexpr WorldType closedIn[] = {WorldType::HalloweenTower, WorldType::NetherWorld,
                                             WorldType::DeepNether,     WorldType::SecretBaseLaboratory,
                                             WorldType::GeneratedMine,  WorldType::JetRace};
    const PlayerData* player = StaticPlayer::playerData;
    const float quick = GetUIDrawerStateLocalY(State::Quick);
    // A stored -1 stands for no place yet. The drawer then opens at Quick, and the double arrow
    // gets its invitation, which the first drag puts to rest.
    const bool isKnown = ConfigData::inventoryDrawerPosition != -1;
    if (!isKnown) invitation.Show(doubleArrow->GetComponent<Image>());
    float y = isKnown ? float(ConfigData::inventoryDrawerPosition) : quick;
    // In these worlds the drawer starts closed whatever is stored, and the stored place itself is
    // left as it is.
    if (player && std::find(std::begin(closedIn), std::end(closedIn), player->currentWorldType) != std::end(closedIn))
        y = GetUIDrawerStateLocalY(State::Hidden);
    if (y < quick - 1) return HideWithAnimationIfVisible(true);  // whole numbers are stored
    // A place within one unit of Quick is taken as Quick, which evens out the lost fraction. One
    // above the fade point also falls back to Quick, so the drawer does not come up over the
    // display's buttons.
    const bool isQuick = y < quick + 1 || y > GetUIDrawerStateLocalY(State::FadePoint);
    GoTo(isQuick ? quick : y, End::Plain, true);
    drawerVisibilityState = isQuick ? State::Quick : State::Free;
    SetButtonArrow();
    DoTweenBasedOnInventoryDrawerPos();
}

// --- Stepping aside

void InventoryControl::HideWithAnimationIfVisible(bool instant) {
    drawerVisibilityState = State::Hidden;
    if (instant)
        GoTo(State::Hidden, End::Plain, true);
    else
        drawerParent->Hide();
    SetButtonArrow();
}

void InventoryControl::MoveByFullScreen(bool show) {
    // Set before the base class moves the drawer, so that the next pass through FadeOrShowButtons
    // applies to every row and not just to those that change.
    forceButtonAlphaState = true;
    UIDrawer::MoveByFullScreen(show);
    const RootUI* root = ControllerHelper::rootUI;
    if (!show && storageUIOpen && root && root->IsAnyStorageOpen())
        GoTo(GetUIDrawerStateLocalY(State::Custom), End::Plain);  // beside the container's screen
}

void InventoryControl::TweenBeltAndButton(bool show) {
    if (!beltControl) return;
    // Running slides are ended before the pieces are switched on, because the callback of a slide
    // that hides switches its piece off and would undo that.
    beltTween.FinishNow();
    beltButtonTween.FinishNow();
    if (show) ShowBeltAndButton(true);
    const auto slide = [&](Node* piece, float shownY, float down) {
        return Tweens::LocalPosition(piece, {piece->LocalPosition().x, show ? shownY : shownY - down},
                                     beltTweensDuration)
            .WhenDone(this, [piece = Ref<Node>(piece), show] { piece->SetActive(show); });
    };
    const float belt = float(GetBeltHeight()) / inventoryScale;
    beltTween = slide(beltControl->node, beltShownY, belt);
    // The button stands above the belt, so it has to sink by the belt's height and its own to get
    // out of sight. That is also the distance from Hidden to Invisible.
    beltButtonTween = slide(drawButton->element->node, buttonShownY, belt + drawButton->GetHeight());
}
void InventoryControl::ShowBeltAndButton(bool show) {
    if (beltControl) beltControl->node->SetActive(show);
    drawButton->element->node->SetActive(show);
}

// Maps the drawer's height to the camera's shift. With Quick at -420, a drawer there or lower
// gives 0.5, one at 0 gives 0.5 + 420 / 1680 = 0.75, and one at 420 would give 1 if MaxDrag lets
// it get that high.
float InventoryControl::GetDrawerYLerpValue() {
    const float quick = std::abs(GetUIDrawerStateLocalY(State::Quick));
    const float y = std::clamp(Y(), GetUIDrawerStateLocalY(State::Quick), GetUIDrawerStateLocalY(State::MaxDrag));
    return quick > 0 ? 0.5f + (y + quick) / (4 * quick) : 0.5f;  // a half keeps the camera where it is
}
