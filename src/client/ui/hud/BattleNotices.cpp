#include "client/ui/hud/BattleNotices.h"

#include <cmath>

#include "client/ui/framework/RootUI.h"
#include "engine/scene/Clock.h"
#include "model/config/text/TextManager.h"

// --- The banner

void BattleOnOffNotification::Setup() {
    slide.Drop();
    waiting.reset();
    tweenState = MenuTweenState::Hidden;
    BaseMenuUI::FindGameObject(node, "Banner")->SetActive(false);
}

void BattleOnOffNotification::ShowWhenPossible(bool on) {
    if (tweenState == MenuTweenState::Hidden && RootUI::IsWorldOnTop()) return Show(on);
    waiting = on;
    if (tweenState != MenuTweenState::Hidden) Slide(false);
}

void BattleOnOffNotification::Show(bool on) {
    waiting.reset();
    auto* banner = BaseMenuUI::FindGameObject(node, "Banner");
    BaseMenuUI::FindComponent<Label>(banner, "Text")->SetText(Text(on ? "BATTLE_BEGINS" : "BATTLE_IS_OVER"));
    BaseMenuUI::FindComponent<Image>(banner, "Icon")->color = on ? Color::white : Color{0.6f, 0.6f, 0.6f, 1};
    banner->rectangle->SetAnchoredPosition({0, banner->rectangle->Height() * 2});
    banner->SetActive(true);
    Slide(true);
}

void BattleOnOffNotification::Slide(bool down) {
    constexpr float seconds = 0.2f;
    auto* banner = BaseMenuUI::FindGameObject(node, "Banner")->rectangle;
    slide.Drop();
    tweenState = MenuTweenState::Tweening;
    slide = Tweens::AnchoredPosition(banner, {0, down ? 0 : banner->Height() * 2}, down ? seconds : seconds / 2)
                .WhenDone(this, [this, down] { HasSlid(down); });
}

void BattleOnOffNotification::HasSlid(bool down) {
    constexpr float revealedTimer = 1.5f;
    tweenState = down ? MenuTweenState::Visible : MenuTweenState::Hidden;
    timeLeft = revealedTimer;
    if (down) return;
    if (waiting && RootUI::IsWorldOnTop()) return Show(*waiting);
    BaseMenuUI::FindGameObject(node, "Banner")->SetActive(false);
}

void BattleOnOffNotification::Update() {
    if (tweenState != MenuTweenState::Visible) return;
    timeLeft -= Clock::deltaTime;
    if (timeLeft <= 0) Slide(false);
}

// --- The notice

void GameplayUISpecialNotification::Setup() {
    Rectangle* rectangle = node->rectangle;
    if (maxWidth == 0) maxWidth = rectangle->Width();
    revealTween.Drop();
    rectangle->SetWidth(0);
    node->SetActive(true);
    tweenState = MenuTweenState::Hidden;
    CustomSetup();
}

bool GameplayUISpecialNotification::IsFree() const {
    return tweenState == MenuTweenState::Hidden && RootUI::IsWorldOnTop();
}

void GameplayUISpecialNotification::Widen(bool wide) {
    revealTween.Drop();
    tweenState = MenuTweenState::Tweening;
    revealTween = Tweens::Size(node->rectangle, {wide ? maxWidth : 0, node->rectangle->Height()},
                               wide ? animationDuration : animationDuration / 2)
                      .WhenDone(this, [this, wide] {
                          tweenState = wide ? MenuTweenState::Visible : MenuTweenState::Hidden;
                          if (IsFree()) ShowNext();
                      });
}

void GameplayUISpecialNotification::Reveal() {
    timer = revealedTimer;
    if (tweenState != MenuTweenState::Visible) Widen(true);
}

void GameplayUISpecialNotification::Hide(bool instant) {
    if (tweenState == MenuTweenState::Hidden) return;
    if (instant) Forget();
    Widen(false);
    if (instant) revealTween.FinishNow();
}

void GameplayUISpecialNotification::Update() {
    if (tweenState != MenuTweenState::Visible) return;
    timer -= Clock::deltaTime;
    if (timer <= 0) Hide(false);
}

// --- The ring

void GameplayUISpecialTimer::SetProgress(float progress) {
    constexpr Color out{0.3f, 0.3f, 0.36f};
    Part("Ring")->fillAmount = 0.04f + progress * 0.92f;
    Part("Lamp")->color = progress > 0 ? Color::white : out;
}

void GameplayUISpecialTimer::Update() {
    constexpr float effectInterval = 0.05f, warningInterval = 0.25f, lowFill = 0.2f;
    const auto blinks = [](float time, float interval) { return int(std::floor(time / interval)) % 2 == 0; };
    effectTimeLeft = std::max(0.0f, effectTimeLeft - Clock::deltaTime);
    Part("Effect")->node->SetActive(effectTimeLeft > 0 && blinks(effectTimeLeft, effectInterval));
    const bool isLow = Part("Ring")->fillAmount < lowFill;
    warningTime = isLow ? warningTime + Clock::deltaTime : 0;
    Part("Warning")->node->SetActive(isLow && blinks(warningTime, warningInterval));
}
