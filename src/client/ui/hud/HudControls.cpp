// Where the movement and action controls are: whether jump or action is on the left, and how far all of them keep from
// a screen's notch.
#include "base/Settings.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/mainmenu/DisplayMetricsUtil.h"
#include "features/chat/Chat.h"
#include "model/config/Avatar.h"
#include "model/config/Device.h"
#include "model/config/Process.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

void GameplayUI::SetupControlButtons() {
    ConfigData::useDefaultControlLayout = Settings::Device().GetInt(ConfigData::useDefaultControlLayoutSaveKey, 1) == 1;
    leftControlLocalX = jumpButton->node->LocalPosition().x;
    rightControlLocalX = actionButton->node->LocalPosition().x;
    UpdateControlButtonLayout();
    UpdateButtonXOffsets();
}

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

float GameplayUI::GetButtonXOffsets(const Rectangle* group) const {
    const float inset = DisplayMetricsUtil::NotchWidth();
    if (group == leftRectTransform.Get() || group == moveRectTransform.Get()) return inset;
    return group == rightRectTransform.Get() || group == actionRectTransform.Get() ? -inset : 0;
}
void GameplayUI::UpdateButtonXOffsets() {
    for (const Ref<Rectangle>& group : {leftRectTransform, rightRectTransform, moveRectTransform, actionRectTransform})
        group->SetAnchoredPosition({GetButtonXOffsets(group), group->AnchoredPosition().y});
    const float inset = GetButtonXOffsets(leftRectTransform);
    battleBorder->SetOffsets({inset, 0}, {-inset, 0});
}

void GameplayUI::ActivateControlButtons(bool activate) {
    if (!ConfigData::useTouchScreenButtons) return;
    for (Node* piece : {leftMoveButton->node, rightMoveButton->node, actionRectTransform->node})
        piece->SetActive(activate);
}

void GameplayUI::SetYForMovementAndActionButtons(float yPos) {
    Node* parent = moveAndActionButtonsParent;
    parent->SetLocalPosition({parent->LocalPosition().x, yPos});
}

// --- For the inventory drawer, which covers them from below

float GameplayUI::GetMovementButtonsHeight() const {
    const Rectangle* left = leftMoveButton ? leftMoveButton->GetRectangle() : nullptr;
    return left ? (left->AnchoredPosition().y + left->Height() / 2) * moveRectTransform->node->LocalScale().y : 0;
}
float GameplayUI::GetUIElementPointYPosition(int row) const {
    const std::array<const Node*, rowCount> pieces{settingsButton->node, playerListsButton->node, journalButton->node,
                                                   gemAmountText->node, bcAmountText->node};
    const Rect place = pieces.at(std::size_t(row))->rectangle->OnScreen();
    return place.y;
}

Rectangle* GameplayUI::GetActionButtonTransform() const { return actionButton->GetRectangle(); }

// --- Controls that the tutorial hasn't introduced yet

namespace {
void SetAlphas(float alpha, std::initializer_list<Image*> images) {
    for (Image* image : images) image->SetAlpha(alpha);
}
void SetActive(bool active, std::initializer_list<Node*> pieces) {
    for (Node* piece : pieces) piece->SetActive(active);
}
}  // namespace
void GameplayUI::SetLeftMoveAlpha(float alpha) { SetAlphas(alpha, {leftMoveButton, leftMoveIcon}); }
void GameplayUI::SetRightMoveAlpha(float alpha) { SetAlphas(alpha, {rightMoveButton, rightMoveIcon}); }
void GameplayUI::SetJumpAlpha(float alpha) { SetAlphas(alpha, {jumpButton, jumpIcon}); }
void GameplayUI::SetActionAlpha(float alpha) { SetAlphas(alpha, {actionButton, actionIcon}); }

void GameplayUI::HideButtonsForTutorial() {
    const TutorialState state = StaticPlayer::playerData->tutorialState;
    if (state <= TutorialState::TutorialPhase3)
        SetActive(false,
                  {gemAmountText->node, bcAmountText->node, raceTimerLabel->node, settingsButton->node,
                   playerListsButton->node, shopAndGemsButton->node, bcButton->node, journalButton->node->Parent()});
    SetActive(false, {freeGemsAdImage->node, chatButton->node, expressionsButton->node, zoomButton->node,
                      buffIconButton->node, drawInventoryButton, fullInventoryVeil->node});
    if (Node* handle = chatControl ? chatControl->ProvideDrawButtonParent()->Find("UIDrawerButtonX") : nullptr)
        handle->SetActive(false);
    if (state <= TutorialState::TutorialPhase1) ActivateControlButtons(false);
}

void GameplayUI::ShowButtonsForTutorial(TutorialState state) {
    const auto setAlphas = [this](float movement, float action) {
        SetLeftMoveAlpha(movement);
        SetRightMoveAlpha(movement);
        SetJumpAlpha(action);
        SetActionAlpha(action);
    };
    constexpr float notYetOurs = ConfigData::actionButtonsInactiveAlphaInTutorial;
    switch (state) {
        case TutorialState::TutorialPhase2:
        case TutorialState::TutorialPhase4: ActivateControlButtons(true); return setAlphas(notYetOurs, notYetOurs);
        case TutorialState::TutorialPhase3: {
            // The gems move up, next to the only other button.
            const Vector3 up = playerListsButton->node->LocalPosition() - shopAndGemsButton->node->LocalPosition();
            for (Node* piece : {shopAndGemsButton->node, gemAmountText->node})
                piece->SetLocalPosition(piece->LocalPosition() + up);
            SetActive(true, {gemAmountText->node, settingsButton->node, shopAndGemsButton->node});
            return setAlphas(notYetOurs, notYetOurs);
        }
        case TutorialState::TutorialCompleted:
            SetActive(true, {gemAmountText->node, bcAmountText->node, settingsButton->node, playerListsButton->node,
                             shopAndGemsButton->node, bcButton->node, journalButton->node->Parent(), chatButton->node,
                             expressionsButton->node, zoomButton->node, drawInventoryButton});
            if (chatControl) chatControl->GetDrawButton()->element->node->SetActive(true);
            ShowFreeGemsBadge();
            ActivateControlButtons(true);
            return setAlphas(movementButtonsFullAlpha, actionButtonsFullAlpha);
        default: return;
    }
}
