// How visible the display is: its five rows of buttons, the controls, and all of it behind a screen's veil.
#include <algorithm>

#include "client/session/TutorialSteps.h"
#include "client/ui/hud/BattleNotices.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/hud/ZoomSlider.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/widgets/Progressbar.h"
#include "features/chat/Chat.h"
#include "features/fishing/Fishing.h"
#include "features/quests/Quests.h"
#include "model/config/Avatar.h"

namespace {
constexpr float alphaTweenDuration = 0.25f;

template <class T>
Tween FadeTo(T* piece, float alpha) {
    return Tweens::Alpha(piece, alpha, alphaTweenDuration).With(Ease::Linear);
}

void HideNotices(const GameplayUI& hud, bool instant) {
    hud.achievementNotification->Hide(instant);
    if (auto* notice = hud.specialNotification->GetComponent<GameplayUISpecialNotification>()) notice->Hide(instant);
}
}  // namespace

// The pieces of a row, from the left and the right column. The special button moves the right column down by one row.
std::vector<Node*> GameplayUI::RowOf(int row) const {
    const std::array<std::vector<Node*>, rowCount> left{{{settingsButton->node},
                                                         {playerListsButton->node},
                                                         {journalButton->node->Parent()},
                                                         {shopAndGemsButton->node, gemAmountText->node},
                                                         {bcButton->node, bcAmountText->node, raceTimerLabel->node}}};
    Node* special = specialMenuButton->node->Parent();
    const std::array<Node*, rowCount> right{special, chatButton->node->Parent(), expressionsButton->node,
                                            zoomButton->node, buffIconButton->node};
    std::vector<Node*> pieces = left.at(std::size_t(row));
    const int index = special->IsActiveSelf() ? row : row + 1;
    if (index < rowCount) pieces.push_back(right[std::size_t(index)]);
    return pieces;
}

// Input is disabled at once, but enabled only when the fade ends.
Tween GameplayUI::Fade(const std::vector<Tween>& fades, const std::vector<Node*>& pieces, bool enabled) {
    const auto setInput = [enabled, kept = std::vector<Ref<Node>>(pieces.begin(), pieces.end())] {
        for (const Ref<Node>& piece : kept) piece->rectangle->takesTouches = enabled;
    };
    if (!enabled) setInput();
    return Tweens::Together(this, alphaTweenDuration, fades).WhenDone(this, setInput);
}

void GameplayUI::SetFadeLevelForTopHudButtonsTween(int row, float alpha, bool enabled) {
    Tween& tween = topHudButtonsTweens.at(std::size_t(row));
    tween.FinishNow();
    const std::vector<Node*> pieces = RowOf(row);
    std::vector<Tween> fades;
    for (Node* piece : pieces) fades.push_back(FadeTo(piece->rectangle, alpha));
    tween = Fade(fades, pieces, enabled);

    const auto holds = [&](const Component* part) {
        return std::any_of(pieces.begin(), pieces.end(),
                           [&](const Node* piece) { return part->node->IsChildOf(piece); });
    };
    if (row == 0 && chatControl) chatControl->SetStatsContainerItemsVisible(alpha != 0);
    if (alpha == 0 && holds(friendsNotificationIcon)) friendsBadge.Rest(friendsNotificationIcon);
    if (alpha == 0 && holds(journalNotificationIcon)) journalBadge.Rest(journalNotificationIcon);
    if (alpha == 0 && holds(expressionNotifyIcon)) expressionsBadge.Rest(expressionNotifyIcon);
    if (holds(freeGemsAdImage)) ShowFreeGemsBadge();
    if (!enabled && holds(buffTooltip)) buffTooltip->node->SetActive(false);
    if (!enabled && holds(zoomButton) && zoomSlider) zoomSlider->Hide();
}

void GameplayUI::SetFadeLevelForActionButtonsTween(float alpha, bool enabled) {
    if (Tutorial::IsUnderWay()) alpha = ConfigData::actionButtonsInactiveAlphaInTutorial;
    actionButtonsTweens.FinishNow();
    std::vector<Tween> fades;
    for (const Ref<Image>& part : {leftMoveButton, leftMoveIcon, rightMoveButton, rightMoveIcon})
        fades.push_back(FadeTo(part.Get(), std::min(alpha, movementButtonsFullAlpha)));
    for (const Ref<Image>& part : {jumpButton, jumpIcon, actionButton, actionIcon})
        fades.push_back(FadeTo(part.Get(), std::min(alpha, actionButtonsFullAlpha)));
    actionButtonsTweens =
        Fade(fades, {leftMoveButton->node, rightMoveButton->node, jumpButton->node, actionButton->node}, enabled);
    if (alpha == 0) HideNotices(*this, true);
}

void GameplayUI::SetFadeLevelForExitButtonTween(float alpha, bool enabled) {
    exitButtonTweens.FinishNow();
    exitButtonTweens = Fade({FadeTo(exitButton->GetRectangle(), std::min(1.0f, alpha))}, {exitButton->node}, enabled);
}

void GameplayUI::FadeMainUIButtons(float alpha) {
    if (IsMovementAndActionButtonTweenRunning()) Fishing::FinishFishingAnimationBasedOnState();
    const bool enabled = alpha != 0;
    if (movementAndActionButtonState <= MovementAndActionButtonState::FishingWithFishOn) {
        SetChatButtonImage(false);
        for (int row = 0; row < rowCount; row++) SetFadeLevelForTopHudButtonsTween(row, alpha, enabled);
        HideNotices(*this, false);
        if (enabled) {
            RefreshBadges();
        } else {
            achievementNotificationNeeded = false;
            ShowQuestNotification(false);
            battleHourIcon->node->SetActive(false);
        }
    }
    SetFadeLevelForExitButtonTween(alpha, enabled);
    SetFadeLevelForActionButtonsTween(alpha, enabled);
}

void GameplayUI::MoveUIDrawers(bool show) {
    if (chatControl) chatControl->MoveByFullScreen(show);
    // While the player is fishing, the inventory is out of view anyway.
    if (movementAndActionButtonState == MovementAndActionButtonState::Default) inventoryControl->MoveByFullScreen(show);
}

void GameplayUI::SetFullInventoryAlpha(float delta) {
    const bool isSeen = delta >= 0.03f;
    fullInventoryVeil->node->SetActive(isSeen);
    xpProgressBar->node->Parent()->rectangle->alpha = 1 - delta;  // the drawer's button takes its place
    if (isSeen) fullInventoryVeil->SetAlpha(fullInventoryMaxAlpha * delta);
}

bool GameplayUI::IsMovementAndActionButtonTweenRunning() const {
    return actionButtonsTweens.IsRunning() || controlScaleInTweens.IsRunning() || controlScaleOutTweens.IsRunning() ||
           std::any_of(topHudButtonsTweens.begin(), topHudButtonsTweens.end(),
                       [](const Tween& tween) { return tween.IsRunning(); });
}
