// Where the inventory drawer is: its resting places, the drag, and how it covers the display's buttons on its way up.
// All heights are in the units of the drawer's parent, from the middle of the screen.
#include <algorithm>

#include "base/Settings.h"
#include "client/session/ControllerHelper.h"
#include "client/session/TutorialSteps.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/inventory/BeltControl.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "client/ui/popups/ShowOverUI.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/ScrollView.h"
#include "features/chat/Chat.h"
#include "features/trade/Trade.h"
#include "model/config/Device.h"
#include "model/config/rules/WorldTypes.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

using State = UIDrawerVisibilityState;

namespace {
// The stored position is relative to the middle of the screen. The `Quick` height of that time is stored with it, so
// that it can be adapted to another window size.
constexpr const char *quickPositionKey = "InventoryQuickPosition", *wasOpenedKey = "InventoryWasOpened";
bool isClosedForRun = false;  // not by the player's choice, so the position isn't saved

bool IsAskedForByTutorial() {
    using namespace Tutorial;
    return (IsIn(TutorialState::TutorialPhase3) && currentStep == Step::OpenInventory) ||
           (IsIn(TutorialState::TutorialPhase4) && currentStep == Step::OpenInventoryForLock);
}
}  // namespace

int InventoryControl::GetBeltHeight() const { return beltControl ? beltControl->GetBeltHeightInPixels() : 0; }
float InventoryControl::GetMaxInventoryY() const { return (maxInventoryY - screenHeight / 2) / inventoryScale; }

void InventoryControl::SetVisibilityStates() {
    const float belt = float(GetBeltHeight()) / inventoryScale;
    wasEverOpened = Settings::Device().GetInt(wasOpenedKey) == 1;
    StateY(State::Hidden) = -screenHeight / 2 / inventoryScale - drawButton->GetLocalPos().y;
    StateY(State::Invisible) = StateY(State::Hidden) - drawButton->GetHeight();
    StateY(State::Quick) = StateY(State::Hidden) + belt;
    StateY(State::FullScreen) = screenHeight / 2 / inventoryScale - drawButton->GetHeight();
    UpdateFadeVisibilityButtonStates();
    const float fade = StateY(State::FadePoint);
    StateY(State::KeyboardShortcutButton) = fade - 0.4f * (fade - StateY(State::Quick));
}

// The rows of buttons have fixed heights on the screen; the movement buttons move up on top of the drawer.
void InventoryControl::UpdateFadeVisibilityButtonStates() {
    if (!parentUi) return;
    const float riders = (parentUi->GetMovementButtonsHeight() - float(GetBeltHeight())) / inventoryScale;
    const auto heightBelow = [&](int row) {
        return (parentUi->GetUIElementPointYPosition(row) - screenHeight / 2) / inventoryScale - riders;
    };
    StateY(State::FadePoint) = std::max(heightBelow(4), StateY(State::Quick));
    StateY(State::MaxDrag) = std::max(heightBelow(0), StateY(State::FadePoint));
    rowPoints = {heightBelow(3), heightBelow(2), heightBelow(1)};
}

// The drawer can be pulled up until its last row is in view.
void InventoryControl::CalculateYLimit() {
    const int rows = Tutorial::IsUnderWay() ? 1 : (playerSlotAmount + slotsPerRow) / slotsPerRow;
    const float pitch = float(slotSizeInPixels) + inventoryGridLayoutGroup->spacing.y;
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
    const float delta = covers && room > 0 ? std::min(1.0f, (y - highest) / room) : covers ? 1.0f : 0.0f;
    FadeOrShowButtons(RowsToShow(y), !covers, forceButtonAlphaState || delta >= 1);
    MoveActionButtons(Y() < GetUIDrawerStateLocalY(State::Quick));
    SetScrollHeight(Y());
    if (IsTradeOpen() || !parentUi || (Chat() && Chat()->isFading)) return;
    isFading = delta > 0;
    parentUi->SetFullInventoryAlpha(delta);
}

void InventoryControl::ForceCurrentFadeState() {
    const int rows = RowsToShow(Y());
    FadeOrShowButtons(rows, rows > 0, true);
}

void InventoryControl::FadeOrShowButtons(int rows, bool showAction, bool forced) {
    if (!parentUi) return;
    for (int row = 0; row < int(topButtonsShown.size()); row++) {
        const bool show = row < rows;
        if (topButtonsShown[std::size_t(row)] == show && !forced) continue;
        topButtonsShown[std::size_t(row)] = show;
        parentUi->SetFadeLevelForTopHudButtonsTween(row, show ? 1 : 0, show);
    }
    if (actionButtonsShown != showAction || forced) {
        actionButtonsShown = showAction;
        parentUi->SetFadeLevelForActionButtonsTween(showAction ? 1 : 0, showAction);
    }
    forceButtonAlphaState = false;
}

void InventoryControl::MoveActionButtons(bool forceZero) {
    const float above = Y() - GetUIDrawerStateLocalY(State::Quick);
    if (parentUi) parentUi->SetYForMovementAndActionButtons(forceZero ? 0 : above * inventoryScale);
}

void InventoryControl::SetScrollHeight(float y) {
    const float seen = (y - GetUIDrawerStateLocalY(State::Quick)) * inventoryScale;
    Rectangle* window = inventoryScroll->node->rectangle;
    window->SetHeight(std::max(0.0f, seen + window->AnchoredPosition().y));  // down to the screen's edge
}

// --- Coming to rest

void InventoryControl::CheckElementPositions() {
    if (!drawerHiddenByUI) {
        const bool chatFillsScreen = Chat() && Chat()->GetVisibilityState() == State::FullScreen;
        if (!isDragging && !chatFillsScreen && !drawerParent->IsTweening()) Snap();
        SetButtonArrow();
        if (drawerVisibilityState == State::KeyboardShortcutButton || drawerVisibilityState == State::Quick)
            UpdateDrawerGap(false);
        DoTweenBasedOnInventoryDrawerPos();
    }
    if (storageUIOpen) MakeRoomBelowStorage();
    UpdateCameraOffsetBasedOnPosition();
}

// A container's screen covers the upper part of the list, so even the last row must be able to scroll further up.
void InventoryControl::MakeRoomBelowStorage() {
    SetScrollHeight(GetUIDrawerStateLocalY(State::FullScreen));
    slotContainer->SetHeight(maxInventoryY + float(GetBeltHeight()));
}

// Moves the drawer to a resting place that is near. A trade keeps it open, and below the trade's panels.
void InventoryControl::Snap() {
    const float y = Y(), belt = float(GetBeltHeight()) / inventoryScale, quick = GetUIDrawerStateLocalY(State::Quick);
    const auto mayGo = [this](State state) { return drawerVisibilityState != state && !IsTradeOpen(); };
    if (y < quick - belt / 2 && mayGo(State::Hidden)) {
        HideWithAnimationIfVisible(false);
    } else if (y > GetUIDrawerStateLocalY(State::MaxDrag) && mayGo(State::FullScreen)) {
        GoTo(State::FullScreen, End::Callback);
        if (Chat()) Chat()->FullHide();
    } else if (y >= quick - belt / 2 && y < quick + 0.625f * belt && drawerVisibilityState != State::Quick) {
        GoTo(State::Quick, End::Callback);
    }
    if (IsTradeOpen() && drawerVisibilityState <= State::Hidden) GoTo(State::Quick, End::Callback);
}

void InventoryControl::UpdateDrawerGap(bool movingDown) {
    if (ChatControl* chat = Chat(); chat && !movingDown)
        chat->KeepGapAbove(drawerParent->GetPos().y + drawerGap * inventoryScale);
    UpdateCameraOffsetBasedOnPosition();
}

// --- Finger, button and key

void InventoryControl::OnDrawerBeginDrag(const PointerEvent& event) {
    if (drawerHiddenByUI) return;
    UIDrawer::OnDrawerBeginDrag(event);
    if (Chat()) Chat()->ForgetPush();
    ShowOverUI::Hide();
}

// Before the step that opens the drawer it stays closed, and after that step it stays open.
bool InventoryControl::IsHeldByTutorial() {
    if (!Tutorial::LeadsThroughInventory()) return false;
    const bool isPhase3 = Tutorial::IsIn(TutorialState::TutorialPhase3);
    if (Tutorial::currentStep >= (isPhase3 ? Tutorial::Step::SelectBlock : Tutorial::Step::SelectLock)) {
        drawerParent->SetLocalPos({0, GetMaxInventoryY()});
        DoTweenBasedOnInventoryDrawerPos();
    }
    return true;
}

void InventoryControl::OnInventoryDrag(const PointerEvent& event) {
    if (drawerHiddenByUI || !isDragging) return;
    const bool isAskedFor = IsAskedForByTutorial();
    if (!isAskedFor && IsHeldByTutorial()) return;

    drawerParent->ActivateObjects(true);
    const float countdown = Chat() ? Chat()->GetEventCountdownBGHeight() : 0;
    const float lowest = GetUIDrawerStateLocalY(IsTradeOpen() ? State::Quick : State::Invisible);
    const float top = GetUIDrawerStateLocalY(State::FullScreen) - countdown;
    const float highest = std::max(lowest, std::min(GetMaxInventoryY(), top));
    const float before = Y(), wanted = node->Parent()->ToScene().PointBack({0, event.position.y - dragStartYPos}).y;
    drawerParent->SetLocalPos({0, std::clamp(wanted, lowest, highest)});
    DoTweenBasedOnInventoryDrawerPos();
    UpdateDrawerGap(Y() < before);
    if (isAskedFor && wanted >= highest) Tutorial::Advance();
}

void InventoryControl::OnDrawerEndDrag(const PointerEvent& event) {
    if (!isDragging) return;
    UIDrawer::OnDrawerEndDrag(event);
    if (Chat()) Chat()->CheckElementPositions();
}

void InventoryControl::MakeHandle(TouchArea* area) {
    area->beginDrag.Add(this, [this](const PointerEvent& event) { OnDrawerBeginDrag(event); });
    area->drag.Add(this, [this](const PointerEvent& event) { OnInventoryDrag(event); });
    area->endDrag.Add(this, [this](const PointerEvent& event) { OnDrawerEndDrag(event); });
}

void InventoryControl::DrawerButtonClicked() {
    if (!ShouldWeHandleButtonPress() || drawerParent->IsTweening() || isDragging || drawerHiddenByUI) return;
    if (IsAskedForByTutorial()) {  // a tap is as good as the drag that it asks for
        BaseMenuUI::PlayButtonClick();
        GoTo(GetMaxInventoryY(), End::Callback);
        drawerVisibilityState = State::Free;
        SetButtonArrow();
        return Tutorial::Advance();
    }
    if (IsHeldByTutorial()) return;
    if (Chat()) Chat()->ForgetPush();
    if (drawerVisibilityState == State::Quick && !IsTradeOpen()) return MoveToKeyboardShortcutPosition();
    if (drawerVisibilityState == State::Quick)  // a trade needs the drawer, which doesn't close
        BaseMenuUI::PlayButtonClick();
    else
        UIDrawer::DrawerButtonClicked();
    ShowOverUI::Hide();
}

float InventoryControl::PlaceForItems() const {
    return std::max(std::min(GetUIDrawerStateLocalY(State::KeyboardShortcutButton), GetMaxInventoryY()),
                    GetUIDrawerStateLocalY(State::Quick));
}
void InventoryControl::MoveToKeyboardShortcutPosition() {
    if (!Tutorial::AllowsHotkeys() || !ShouldWeHandleButtonPress() || drawerParent->IsTweening() || isDragging ||
        drawerHiddenByUI)
        return;
    BaseMenuUI::PlayButtonClick();
    ShowOverUI::Hide();
    if (Chat()) Chat()->ForgetPush();
    if (drawerVisibilityState <= State::Quick) {
        GoTo(PlaceForItems(), End::Callback);
        drawerVisibilityState = State::KeyboardShortcutButton;
    } else {
        GoTo(State::Hidden, End::Callback);
    }
    SetButtonArrow();
}

// If a popup hides the drawer, it opens when the popup has closed.
void InventoryControl::ShowItems() {
    if (StateWhenShown() > State::Quick) return;
    if (!drawerHiddenByUI) return MoveToKeyboardShortcutPosition();
    drawerVisibilitySavedState = State::KeyboardShortcutButton;
    drawerStateSavedLocalY = PlaceForItems();
}

// --- What the device remembers

// The invitation is shown until the player has seen the slots once, and only where they are useful: in worlds for
// building.
void InventoryControl::UpdateInvitation() {
    if (!wasEverOpened &&
        (Y() - GetUIDrawerStateLocalY(State::Quick)) * inventoryScale > float(slotSizeInPixels) * 0.75f) {
        wasEverOpened = true;
        Settings::Device().SetInt(wasOpenedKey, 1);
    }
    const bool isInView = !drawerHiddenByUI && !storageUIOpen && drawerVisibilityState != State::Invisible;
    const World* world = SessionState::world;
    const bool isUseful = world && !ConfigData::IsDynamicWorld(world->worldName);
    invitation->SetActive(!wasEverOpened && isInView && isUseful && Tutorial::IsCompleted());
}

void InventoryControl::StorePosition(float y) {
    ConfigData::inventoryDrawerPosition = int(y);
    Settings& settings = Settings::Device();
    settings.SetInt(ConfigData::inventoryPosSettingSaveKey, ConfigData::inventoryDrawerPosition);
    settings.SetInt(quickPositionKey, int(GetUIDrawerStateLocalY(State::Quick)));
    settings.Save();
}
void InventoryControl::SavePosition() {
    if (isClosedForRun) return;
    if (!Tutorial::IsCompleted()) return StorePosition(GetUIDrawerStateLocalY(State::Hidden));
    const bool isComingBack = drawerParent->IsTweening() && drawerVisibilityState != State::Hidden;
    StorePosition(drawerHiddenByUI ? drawerStateSavedLocalY : isComingBack ? wayToY : Y());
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
    if (!StaticPlayer::playerData || !StaticPlayer::playerData->DoesTutorialAllowDrawerMovement()) return;
    const float quick = GetUIDrawerStateLocalY(State::Quick);
    const int stored = ConfigData::inventoryDrawerPosition;
    const int aboveQuick = stored == -1 ? 0 : stored - Settings::Device().GetInt(quickPositionKey, int(quick));
    const bool mustClose = stored != -1 && std::count(std::begin(closedIn), std::end(closedIn),
                                                      StaticPlayer::playerData->currentWorldType) > 0;
    isClosedForRun = mustClose;
    if (aboveQuick < 0 || mustClose) return HideWithAnimationIfVisible(true);

    const float y = quick + float(aboveQuick);
    const bool isQuick = aboveQuick == 0 || y > GetUIDrawerStateLocalY(State::FadePoint);
    const bool isShortcut = std::abs(y - GetUIDrawerStateLocalY(State::KeyboardShortcutButton)) < 2;  // it was rounded
    GoTo(isQuick ? quick : std::min(y, GetMaxInventoryY()), End::Plain, true);
    drawerVisibilityState = isQuick ? State::Quick : isShortcut ? State::KeyboardShortcutButton : State::Free;
    SetButtonArrow();
    DoTweenBasedOnInventoryDrawerPos();
    UpdateCameraOffsetBasedOnPosition();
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
    forceButtonAlphaState = true;
    UIDrawer::MoveByFullScreen(show);
    const RootUI* root = ControllerHelper::rootUI;
    if (!root) return;
    if (IsTradeOpen()) {
        // Questions and notices that open on their own don't end a trade.
        static constexpr Screen partsOfATrade[] = {Screen::GameplayUI, Screen::SliderUI, Screen::LargeValueSliderUI,
                                                   Screen::ItemInfoUI, Screen::TradeConfirmationUI};
        const Screen topMost = root->GetTopMostMenuItem();
        const PopupRequests* notices = PopupRequests::OfScene();
        if (drawerVisibilityState <= State::Hidden) {
            if (show) GoTo(State::Quick, End::Callback, true);
            drawerVisibilityState = State::Quick;  // even while a question covers it
        }
        if (std::ranges::count(partsOfATrade, topMost) > 0 || (notices && notices->IsOf(topMost)))
            TradeUIUtility::ShowPanels(show);
        else
            TradeUIUtility::CancelTrade(false, false);
    } else if (!show && storageUIOpen && root->IsAnyStorageOpen()) {
        GoTo(GetUIDrawerStateLocalY(State::Custom), End::Callback);  // beside the container's screen
    }
}

void InventoryControl::TweenBeltAndButton(bool show) {
    if (!beltControl) return;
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
    beltButtonTween = slide(drawButton->element->node, buttonShownY, belt + drawButton->GetHeight());
}
void InventoryControl::ShowBeltAndButton(bool show) {
    if (beltControl) beltControl->node->SetActive(show);
    drawButton->element->node->SetActive(show);
}

// Each drawer pushes the camera away from its own edge; 0.5 leaves it where it is.
float InventoryControl::GetDrawerYLerpValue() {
    const auto pulledOut = [](const UIDrawer& drawer) {
        const float quick = drawer.GetUIDrawerStateLocalY(State::Quick),
                    most = drawer.GetUIDrawerStateLocalY(State::MaxDrag);
        return std::clamp(drawer.GetDrawerParent()->GetLocalPos().y, std::min(quick, most), std::max(quick, most)) -
               quick;
    };
    const float room = 2 * std::abs(GetUIDrawerStateLocalY(State::Quick));
    if (room <= 0) return 0.5f;
    constexpr float highest = 0.8f;  // more would move the avatar behind the experience bar
    return std::min(highest, 0.5f + (pulledOut(*this) + (Chat() ? pulledOut(*Chat()) : 0)) / (2 * room));
}
