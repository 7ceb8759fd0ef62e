// How visible the display is: its five rows of buttons, the controls, and all of it behind a screen's veil.
#include <algorithm>

#include "net/client/ControllerHelper.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "ui/hud/GameplayUI.h"
#include "ui/inventory/InventoryControl.h"

namespace {
// Fades the display's rows, its controls and the exit button, and sets the veil for a full
// inventory. RowOf picks the nodes, Fade starts one group of tweens for them, and each caller
// stores that group so the next fade can finish it first. FadeMainUIButtons drives them all from a
// single alpha, where exactly 0 means switched off. Touches stop as soon as a fade-out starts but
// return only once a fade-in is done.
constexpr float alphaTweenDuration = 0.25f;
}

// The pieces of a row, from the left and from the right column. The special button moves the right one down by one.
std::vector<Node*> GameplayUI::RowOf(int row) const {
    std::vector<Node*> pieces;
    const auto add = [&](std::initializer_list<const Node*> nodes) {
        for (const Node* each : nodes) pieces.push_back(const_cast<Node*>(each));
    };
    const Node* special = specialMenuButton->node->Parent();
    switch (row) {
        case 0: add({settingsButton->node}); break;
        case 1: add({playerListsButton->node}); break;
        case 2: add({journalContainer->node->Parent()}); break;
        case 3: add({shopAndGemsButton->node, gemAmountText->node}); break;
        case 4: add({bcButton->node, bcAmountText->node, raceTimerLabel->node}); break;
        default: break;
    }
    const std::array<const Node*, rowCount> right{special, chatButton->node->Parent(), expressionsButton->node,
                                                  zoomButton->node, buffIconButton->node};
    // With the special button showing, row 1 holds chat. With it hidden everything moves up one:
    // row 0 holds chat, row 3 the buff icon, and row 4 gives index 5, which is past the end, so it
    // has no right piece.
    const int index = special->IsActiveSelf() ? row : row + 1;
    if (index < int(right.size())) add({right[std::size_t(index)]});
    return pieces;
}

Tween GameplayUI::Fade(const std::vector<Node*>& pieces, float alpha, bool enabled) {
    std::vector<Tween> fades;
    for (Node* piece : pieces) {
        fades.push_back(Tweens::Alpha(piece->rectangle, alpha, alphaTweenDuration).With(Ease::Linear));
        if (!enabled) piece->rectangle->takesTouches = false;
    }
    const Tween group = Tweens::Together(this, alphaTweenDuration, fades);
    if (!enabled) return group;
    // The callback runs after this method has returned, so it keeps its own list of references
    // instead of the caller's vector, and tests each one before use.
    return group.WhenDone(this, [this, kept = std::vector<Ref<Node>>(pieces.begin(), pieces.end())] {
        for (const Ref<Node>& piece : kept)
            if (piece) piece->rectangle->takesTouches = true;
    });
}

void GameplayUI::SetFadeLevelForTopHudButtonsTween(int row, float alpha, bool enabled, bool) {
    Tween& tween = topHudButtonsTweens.at(std::size_t(row));
    // The running fade is finished before its replacement starts, so two fades never pull at the
    // same row. A row out of range throws at the line above.
    tween.FinishNow();
    tween = Fade(RowOf(row), alpha, enabled);
    if (!enabled) buffTooltip->node->SetActive(false);
}

void GameplayUI::SetFadeLevelForActionButtonsTween(float alpha, bool enabled, bool) {
    actionButtonsTweens.FinishNow();
    // During the tutorial 0.5 replaces the alpha passed in, even 0, while enabled is still obeyed:
    // FadeMainUIButtons(0) then leaves the controls at half strength but deaf to touches.
    const bool isLearning = StaticPlayer::playerData && !StaticPlayer::playerData->HasCompletedIntroTutorial();
    actionButtonsTweens =
        Fade({moveRectTransform->node, actionRectTransform->node}, isLearning ? 0.5f : alpha, enabled);
}

void GameplayUI::SetFadeLevelForExitButtonTween(float alpha, bool enabled, bool) {
    exitButtonTweens.FinishNow();
    // An alpha above 1 is capped, so 1.2 fades to 1.
    exitButtonTweens = Fade({exitButton->node}, std::min(1.0f, alpha), enabled);
}

void GameplayUI::FadeMainUIButtons(float alpha) {
    const bool enabled = alpha != 0;
    // In states ordered after FishingWithFishOn the rows and the chat button's image are left
    // alone, but the exit button and the controls still fade. When the rows come back, the quest
    // badge is worked out afresh.
    if (movementAndActionButtonState <= MovementAndActionButtonState::FishingWithFishOn) {
        SetChatButtonImage(false);
        for (int row = 0; row < rowCount; row++) SetFadeLevelForTopHudButtonsTween(row, alpha, enabled, false);
        const PlayerData* player = StaticPlayer::playerData;
        if (enabled && player) ShowQuestNotification(player->IsQuestNotificationNeeded());
    }
    SetFadeLevelForExitButtonTween(alpha, enabled, false);
    SetFadeLevelForActionButtonsTween(alpha, enabled, false);
}

void GameplayUI::MoveUIDrawers(bool show) {
    // While the player fishes it is out of view anyway.
    if (movementAndActionButtonState == MovementAndActionButtonState::Default) inventoryControl->MoveByFullScreen(show);
}

void GameplayUI::SetFullInventoryAlpha(float delta) {
    // Below 0.03 the veil is switched off altogether and its alpha left as it was. Above that it
    // scales: a maximum of 0.8 and a delta of 0.5 give 0.4.
    const bool isSeen = delta >= 0.03f;
    fullInventoryVeil->node->SetActive(isSeen);
    if (isSeen) fullInventoryVeil->SetAlpha(fullInventoryMaxAlpha * delta);
}

// Counts the rows, the controls' fade and both of their scale tweens. The exit button's fade is
// not included.
bool GameplayUI::IsMovementAndActionButtonTweenRunning() const {
    return actionButtonsTweens.IsRunning() || controlScaleInTweens.IsRunning() || controlScaleOutTweens.IsRunning() ||
           std::any_of(topHudButtonsTweens.begin(), topHudButtonsTweens.end(),
                       [](const Tween& tween) { return tween.IsRunning(); });
}
