#include "client/ui/framework/UIDrawer.h"

#include <algorithm>

#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/TutorialSteps.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/view/BrindleCamera.h"
#include "client/world/WorldController.h"
#include "engine/scene/Clock.h"
#include "model/data/InventorySlotUpgrades.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

using State = UIDrawerVisibilityState;
using End = UIDrawerLayoutElement::End;

namespace {
// In two phases of the tutorial, drawers open during one step only.
bool IsHeldByTutorial() {
    using namespace Tutorial;
    return (IsIn(TutorialState::TutorialPhase3) && currentStep != Step::OpenInventory) ||
           (IsIn(TutorialState::TutorialPhase4) && currentStep != Step::OpenInventoryForLock);
}
}  // namespace

void UIDrawer::SetupDrawers(int width, int height, GameplayUI* parentScript) {
    parentUi = parentScript;
    screenWidth = float(width);
    screenHeight = float(height);
}

void UIDrawer::SetupMenu() {
    drawerHiddenByUI = false;
    FindComponents();
    SetupDrawButton(ProvideDrawButtonParent());
    Setup();
    SetVisibilityStates();
}

void UIDrawer::SetupDrawButton(Node* drawButtonParent) {
    Node* button = BaseMenuUI::FindGameObject(drawButtonParent, "UIDrawerButtonX");
    drawButton = std::make_unique<UIDrawerLayoutElement>(button->rectangle, Vector2{0, -1});
    const auto optional = [&](const char* name) {
        Node* found = button->Find(name);
        return found ? found->GetComponent<Image>() : nullptr;
    };
    drawButtonHighlight = optional("UIDrawerButtonHighlight");
    drawButtonHighlightFTUE = optional("UIDrawerButtonHighlightFTUE");
    oneArrow = BaseMenuUI::FindGameObject(button, "ArrowOne");
    doubleArrow = BaseMenuUI::FindGameObject(button, "ArrowBoth");
    drawButtonHitbox = BaseMenuUI::FindGameObject(button, "ButtonHitbox")->rectangle;
}

bool UIDrawer::ShouldWeHandleButtonPress() const { return parentUi && parentUi->ShouldWeHandleButtonPress(); }

float UIDrawer::GetUIDrawerStateLocalY(State state) const {
    return state < State::END ? drawerStateLocalY[std::size_t(state)] : 0;
}

void UIDrawer::GoTo(float y, End end, bool instant) {
    wayToY = y;
    drawerParent->TweenTo({0, y}, end, instant);
}
void UIDrawer::GoTo(State state, End end, bool instant) {
    GoTo(GetUIDrawerStateLocalY(state), end, instant);
    drawerVisibilityState = state;
}

void UIDrawer::ComeBackTo(float y) {
    GoTo(y, End::Callback);
    drawerVisibilityState = y == GetUIDrawerStateLocalY(State::Quick) ? State::Quick : State::Free;
    SetButtonArrow();
}

// --- Button and drag

void UIDrawer::DrawerButtonClicked() {
    if (!ShouldWeHandleButtonPress() || drawerParent->IsTweening() || isDragging || drawerHiddenByUI) return;
    AudioManager::Play(SoundType::ButtonClick);
    if (drawerVisibilityState == State::Quick) {
        drawerParent->Hide();
        drawerVisibilityState = State::Hidden;
    } else {
        if (drawerVisibilityState == State::Hidden) GlowDragButton(false);
        GoTo(State::Quick, End::Callback);
    }
    SetButtonArrow();
}

void UIDrawer::OnDrawerBeginDrag(const PointerEvent& event) {
    if (drawerHiddenByUI || IsHeldByTutorial()) return;
    if (drawerVisibilityState == State::Hidden) GlowDragButton(false);
    drawerParent->ActivateObjects(true);
    isDragging = true;
    dragStartYPos = event.position.y - drawerParent->GetPos().y;
    drawerVisibilityState = State::Free;
    SetButtonArrow();
}

bool UIDrawer::OnDrawerDrag(const PointerEvent& event) {
    if (!isDragging) return false;
    const Vector2 before = drawerParent->GetPos();
    const float y = event.position.y - dragStartYPos;
    drawerParent->element->node->SetPosition({before.x, y});
    return y < before.y;
}

void UIDrawer::OnDrawerEndDrag(const PointerEvent&) {
    isDragging = false;
    CheckElementPositions();
}

// The arrow points to where the button will move the drawer. While the drawer is closed, or covers the whole screen,
// the button is easier to hit.
void UIDrawer::SetButtonArrow(std::optional<bool> up) {
    const bool single = drawerVisibilityState == State::Hidden || drawerVisibilityState == State::FullScreen;
    const Vector2 size = drawButton->element->Size();
    drawButtonHitbox->SetSize(single ? size * Vector2{1.75f, 1.25f} : size);
    oneArrow->SetActive(single);
    doubleArrow->SetActive(!single);
    const bool pointsUp = up.value_or(Y() < GetUIDrawerStateLocalY(State::FadePoint));
    oneArrow->SetLocalRotation(pointsUp ? 0 : 180);
}

// --- Stepping aside

void UIDrawer::FullHide() {
    GoTo(State::Invisible, End::Plain);
    drawerParent->ActivateObjects(false);
}

// A drawer that was pushed below its closed place comes back closed.
void UIDrawer::SavePlace() {
    const float closed = GetUIDrawerStateLocalY(State::Hidden);
    const float y = !drawerParent->IsTweening() ? Y() : drawerVisibilityState == State::Hidden ? closed : wayToY;
    drawerStateSavedLocalY = std::abs(y) > std::abs(closed) ? closed : y;
    drawerVisibilitySavedState = drawerVisibilityState;
}

void UIDrawer::StepAside() {
    drawerHiddenByUI = true;
    if (drawerVisibilityState != State::Invisible) SavePlace();
    GoTo(State::Invisible, End::Hidden);
}

void UIDrawer::MoveByFullScreen(bool show) {
    const RootUI* root = ControllerHelper::rootUI;
    if (!drawerParent || !root) return;
    if (show) {
        drawerHiddenByUI = false;
        drawerVisibilityState = drawerVisibilitySavedState;
        return GoTo(drawerStateSavedLocalY, End::Callback);
    }
    if (std::exchange(drawerHiddenByUI, true)) return;
    if (!root->isGamePlayUIHidden && std::abs(Y()) < std::abs(GetUIDrawerStateLocalY(State::Invisible))) SavePlace();
    GoTo(State::Invisible, End::Callback);
}

void UIDrawer::UpdateCameraOffsetBasedOnPosition() {
    const WorldController* world = ControllerHelper::worldController;
    BrindleCamera* camera = ControllerHelper::brindleCamera;
    const bool fishes = world && world->player && world->player->fishingState == FishingState::FishingLimbo;
    const BaseMenuUI* minigame =
        ControllerHelper::rootUI ? ControllerHelper::rootUI->GetMenufromCache(Screen::FishingGaugeMinigameUI) : nullptr;
    if (!camera || fishes || (minigame && minigame->tweenState != MenuTweenState::Hidden)) return;
    camera->SetCameraOffsetY(GetDrawerYLerpValue(), 2.3f, -2.3f);
}

// --- The glow

void UIDrawer::StartGlow(Image* highlight, bool on) {
    highlight->node->SetActive(on);
    if (!on) return;
    highlight->SetAlpha(0);
    glowAnimationTime = 0;
    glowAnimationDirection = 1;
}

void UIDrawer::Pulse(Image* highlight) {
    glowAnimationTime += glowAnimationSpeed * Clock::deltaTime * glowAnimationDirection;
    highlight->SetAlpha(std::clamp(glowAnimationTime, 0.0f, 1.0f));
    if (glowAnimationTime > 1) glowAnimationDirection = -1;
    if (glowAnimationTime < 0) glowAnimationDirection = 1;
}

void UIDrawer::GlowDragButton(bool glowOn) {
    if (!drawButtonHighlight) return;
    StartGlow(drawButtonHighlight, glowOn);
}
void UIDrawer::GlowDragButtonFTUE(bool glowOn) {
    shouldHighlightInventoryFTUE = glowOn;
    if (drawButtonHighlightFTUE) StartGlow(drawButtonHighlightFTUE, glowOn);
}

void UIDrawer::UpdateDrawerButtonGlow() {
    if (!drawButtonHighlight || !drawButtonHighlight->node->IsActiveSelf()) return;
    if (drawerVisibilityState > State::Hidden)
        GlowDragButton(false);
    else
        Pulse(drawButtonHighlight);
}

// While the starting inventory is full, the button glows; once it is in view, the slot that offers more space does.
void UIDrawer::UpdateDrawerButtonGlowFTUE() {
    const PlayerData* player = StaticPlayer::playerData;
    Image *button = drawButtonHighlightFTUE, *slot = moreInventorySpaceHighlightFTUE;
    if (!shouldHighlightInventoryFTUE || !button || !slot || !player) return;
    const bool isFull =
        !player->HasFreeSlots(1) && player->inventorySlots <= InventorySlotUpgrades::GetSlotCountAtStart();
    const bool isSlotInView = slot->node->Position().y > 0;
    const auto show = [&](Image* highlight, bool on) {
        if (highlight->node->IsActiveSelf() != on) StartGlow(highlight, on);
    };
    show(button, isFull && !isSlotInView);
    show(slot, isFull && isSlotInView);
    if (isFull) Pulse(isSlotInView ? slot : button);
}
