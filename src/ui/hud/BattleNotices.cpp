/*
 * Drives a notice that widens, stays a while and narrows again, and a ring that blinks as it runs
 * low. Setup has to come before Reveal, because it measures the full width; Update counts the time
 * down once the notice is fully open, then hides it.
 */
#include "ui/hud/BattleNotices.h"

#include <cmath>

#include "engine/scene/Clock.h"

// --- The notice

void GameplayUISpecialNotification::Setup() {
    Rectangle* rectangle = node->rectangle;
    // Measured once: the width is set to 0 below, and a second Setup would read that.
    if (maxWidth == 0) maxWidth = rectangle->Width();
    revealTween.Drop();
    rectangle->SetWidth(0);
    node->SetActive(true);
    tweenState = MenuTweenState::Hidden;
    CustomSetup();
}

void GameplayUISpecialNotification::Widen(float width, MenuTweenState atTheEnd) {
    revealTween.Drop();
    tweenState = MenuTweenState::Tweening;
    revealTween = Tweens::Size(node->rectangle, {width, node->rectangle->Height()}, animationDuration)
                      .WhenDone(this, [this, atTheEnd] { tweenState = atTheEnd; });
}

void GameplayUISpecialNotification::Reveal() {
    // For a notice that is already open this just restarts its time.
    timer = revealedTimer;
    if (tweenState != MenuTweenState::Visible) Widen(maxWidth, MenuTweenState::Visible);
}

void GameplayUISpecialNotification::Hide(bool instant) {
    if (tweenState == MenuTweenState::Hidden) return;
    Widen(0, MenuTweenState::Hidden);
    if (instant) revealTween.FinishNow();
}

void GameplayUISpecialNotification::Update() {
    if (tweenState != MenuTweenState::Visible) return;
    timer -= Clock::deltaTime;
    if (timer <= 0) Hide(false);
}

// --- The ring

void GameplayUISpecialTimer::SetProgress(float progress) { Part("Ring")->fillAmount = 0.04f + progress * 0.92f; }

void GameplayUISpecialTimer::Update() {
    constexpr float effectInterval = 0.05f, warningInterval = 0.25f, lowFill = 0.2f;
    // With an interval of 0.25, a time of 0.1 gives 0, even and lit; 0.3 gives 1, odd and dark.
    const auto blinks = [](float time, float interval) { return int(std::floor(time / interval)) % 2 == 0; };
    effectTimeLeft = std::max(0.0f, effectTimeLeft - Clock::deltaTime);
    Part("Effect")->node->SetActive(effectTimeLeft > 0 && blinks(effectTimeLeft, effectInterval));
    // SetProgress maps 0 to 1 onto 0.04 to 0.96, so low means a progress below about 0.17.
    const bool isLow = Part("Ring")->fillAmount < lowFill;
    warningTime = isLow ? warningTime + Clock::deltaTime : 0;
    Part("Warning")->node->SetActive(isLow && blinks(warningTime, warningInterval));
}
