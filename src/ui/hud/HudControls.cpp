// Where the movement and action controls stand: which of jump and action is on the left, and how far all keep from a
// screen's notch.
#include "base/Settings.h"
#include "config/Device.h"
#include "engine/device/Window.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "ui/hud/GameplayUI.h"

// Places the movement and action controls, and hides or dims what the tutorial holds back. This
// method has to run first, while jump and action still stand where the layout put them, because
// their x positions are recorded here as the left and right places that UpdateControlButtonLayout
// later swaps between. The notch offset moves whole groups instead of single buttons, so the two
// adjustments do not disturb each other. A device with no saved choice gets the default layout.
void GameplayUI::SetupControlButtons() {
    ConfigData::useDefaultControlLayout = Settings::Device().GetInt(ConfigData::useDefaultControlLayoutSaveKey, 1) == 1;
    leftControlLocalX = jumpButton->node->LocalPosition().x;
    rightControlLocalX = actionButton->node->LocalPosition().x;
    UpdateControlButtonLayout();
    UpdateButtonXOffsets();
}

// Can be called again whenever the choice changes, as it works from the two recorded places and
// not from where the buttons are now. If those are -120 and 40, the default layout puts jump at
// -120 and action at 40; the other layout exchanges them. Each button keeps its own y.
void GameplayUI::UpdateControlButtonLayout() {
    const bool jumpIsLeft = ConfigData::useDefaultControlLayout;
    const auto place = [this](Image* button, Image* icon, bool left) {
        button->node->SetLocalPosition(
            {left ? leftControlLocalX : rightControlLocalX, button->node->LocalPosition().y});
        button->node->SetLocalScale({left ? -1.0f : 1.0f, 1});
        icon->node->SetLocalScale({left ? -1.0f : 1.0f, 1});  // the frame is mirrored, the picture in it is not
    };
    place(jumpButton, jumpIcon, jumpIsLeft);
    place(actionButton, actionIcon, !jumpIsLeft);
}

// Moves both sides inwards. With a factor of 0.05 and a window 2000 wide, the left and movement
// groups get 100, the right and action groups -100. Other groups get 0, and so do all when the
// offset is turned off.
float GameplayUI::GetButtonXOffsets(const Rectangle* group) const {
    const float inset = ConfigData::useGameplayUIOffset ? ConfigData::notchOffsetFactor * Window::Size().x : 0;
    if (group == leftRectTransform.Get() || group == moveRectTransform.Get()) return inset;
    return group == rightRectTransform.Get() || group == actionRectTransform.Get() ? -inset : 0;
}
void GameplayUI::UpdateButtonXOffsets() {
    // The x is replaced and not added to, so repeated calls do not push the groups further in.
    for (const Ref<Rectangle>& group : {leftRectTransform, rightRectTransform, moveRectTransform, actionRectTransform})
        group->SetAnchoredPosition({GetButtonXOffsets(group), group->AnchoredPosition().y});
}

void GameplayUI::ActivateControlButtons(bool activate) {
    moveRectTransform->node->SetActive(activate);
    actionRectTransform->node->SetActive(activate);
}

void GameplayUI::SetYForMovementAndActionButtons(float yPos) {
    Node* parent = moveAndActionButtonsParent;
    parent->SetLocalPosition({parent->LocalPosition().x, yPos});
}

// --- For the inventory drawer, which covers them from below

float GameplayUI::GetMovementButtonsHeight() const {
    const Rectangle* left = leftMoveButton ? leftMoveButton->GetRectangle() : nullptr;
    // Half the height is added to reach the top edge from the middle, and the sum is then scaled.
    // A y of 150, a height of 200 and a scale of 0.5 give (150 + 100) * 0.5 = 125. Without the
    // button or its rectangle the answer is 0.
    return left ? (left->AnchoredPosition().y + left->Height() / 2) * globalScaleFactorForButtons() : 0;
}
float GameplayUI::GetUIElementPointYPosition(int row) const {
    // The left column's pieces from row 0 downwards, in the order RowOf uses. A row outside the
    // list makes at() throw.
    const std::array<const Node*, rowCount> pieces{settingsButton->node, playerListsButton->node,
                                                   journalContainer->node, gemAmountText->node, bcAmountText->node};
    const Rect place = pieces.at(std::size_t(row))->rectangle->OnScreen();
    return place.y;
}

Rectangle* GameplayUI::GetActionButtonTransform() const { return actionButton->GetRectangle(); }
Rectangle* GameplayUI::GetExitButtonTransform() const { return exitButton->GetRectangle(); }

// --- What the tutorial has not handed over yet

namespace {
void SetAlphas(float alpha, std::initializer_list<Image*> images) {
    for (Image* image : images) image->SetAlpha(alpha);
}
}  // namespace
void GameplayUI::SetLeftMoveAlpha(float alpha) { SetAlphas(alpha, {leftMoveButton, leftMoveIcon}); }
void GameplayUI::SetRightMoveAlpha(float alpha) { SetAlphas(alpha, {rightMoveButton, rightMoveIcon}); }
void GameplayUI::SetJumpAlpha(float alpha) { SetAlphas(alpha, {jumpButton, jumpIcon}); }
void GameplayUI::SetActionAlpha(float alpha) { SetAlphas(alpha, {actionButton, actionIcon}); }

void GameplayUI::HideButtonsForTutorial() {
    const PlayerData* player = StaticPlayer::playerData;
    // Without a player record the tutorial counts as completed. The tests below compare states by
    // their order in the enum, so rearranging its values changes what gets hidden.
    const auto state = player ? player->tutorialState : TutorialState::TutorialCompleted;
    if (state <= TutorialState::TutorialPhase3)
        for (Node* piece : {gemAmountText->node, bcAmountText->node, raceTimerLabel->node, settingsButton->node,
                            playerListsButton->node, shopAndGemsButton->node, bcButton->node, journalContainer->node})
            piece->SetActive(false);
    // These are hidden whatever the state. ShowButtonsForTutorial brings back chat, expressions
    // and zoom on completion, and the ad image if an ad can be watched; the buff icon and the
    // inventory veil are not among what it restores.
    for (Node* piece : {freeGemsAdImage->node, chatButton->node, expressionsButton->node, zoomButton->node,
                        buffIconButton->node, fullInventoryVeil->node})
        piece->SetActive(false);
    if (state <= TutorialState::TutorialPhase1) ActivateControlButtons(false);
}

void GameplayUI::ShowButtonsForTutorial(TutorialState state) {
    constexpr float notYetOurs = 0.5f;
    // These states change nothing, so whatever HideButtonsForTutorial hid stays hidden.
    if (state < TutorialState::TutorialCompleted || state == TutorialState::TutorialPhase1) return;
    const bool isDone = state == TutorialState::TutorialCompleted;
    if (isDone || state != TutorialState::TutorialPhase3) ActivateControlButtons(true);
    // Until the tutorial is completed the controls are drawn at half strength; completion gives
    // movement and action their own full values.
    for (const auto set : {&GameplayUI::SetLeftMoveAlpha, &GameplayUI::SetRightMoveAlpha})
        (this->*set)(isDone ? movementButtonsFullAlpha : notYetOurs);
    for (const auto set : {&GameplayUI::SetJumpAlpha, &GameplayUI::SetActionAlpha})
        (this->*set)(isDone ? actionButtonsFullAlpha : notYetOurs);
    // TutorialPhase3 hands over the gem count, settings and the shop ahead of the rest, which
    // waits for completion.
    if (isDone || state == TutorialState::TutorialPhase3)
        for (Node* piece : {gemAmountText->node, settingsButton->node, shopAndGemsButton->node}) piece->SetActive(true);
    if (!isDone) return;
    for (Node* piece : {bcAmountText->node, playerListsButton->node, bcButton->node, journalContainer->node,
                        chatButton->node, expressionsButton->node, zoomButton->node})
        piece->SetActive(true);
    freeGemsAdImage->node->SetActive(CanWatchAnAd());
}
