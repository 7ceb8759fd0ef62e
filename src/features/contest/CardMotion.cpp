#include "features/contest/CardMotion.h"

#include "client/audio/AudioManager.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "engine/scene/Node.h"
#include "engine/ui/Rectangle.h"

namespace {
constexpr Vector2 hidden{0.001f, 0.001f};
constexpr float growSeconds = 0.5f, settleSeconds = 0.1f, tooLarge = 1.05f;
}  // namespace

void CardMotion::Stop() {
    for (const Tween& each : running) each.Drop();
    running.clear();
}
void CardMotion::Rest() {
    Stop();
    card->rectangle->alpha = 1;
    for (const char* piece : {"", "Name", "Ribbon", "Ribbon/Text"})
        BaseMenuUI::FindGameObject(card.Get(), piece)->SetLocalScale({1, 1});
}

void CardMotion::Appear() {
    Rest();
    card->rectangle->alpha = 0;
    card->SetLocalScale(hidden);
    running = {Tweens::Alpha(card->rectangle, 1, growSeconds),
               Tweens::InTurn(card, {Tweens::Scale(card, {tooLarge, tooLarge}, growSeconds),
                                     Tweens::Scale(card, {1, 1}, settleSeconds)})};
}
void CardMotion::Leave(bool wasChosen) {
    constexpr float chosenSize = 1.1f;
    const float seconds = wasChosen ? 0.3f : 0.5f;
    Rest();
    leaving = Tweens::Alpha(card->rectangle, 0, seconds);
    running = {leaving, Tweens::Scale(card, wasChosen ? Vector2{chosenSize, chosenSize} : hidden, seconds)};
}

Tween CardMotion::Pop(const char* piece, float delay, float size) {
    constexpr float seconds = 0.3f;
    Node* popping = BaseMenuUI::FindGameObject(card.Get(), piece);
    return Tweens::InTurn(popping, {Tweens::Pause(popping, delay), Tweens::Scale(popping, {size, size}, growSeconds),
                                    Tweens::Scale(popping, {1, 1}, seconds)});
}
void CardMotion::AppearWithName() {
    constexpr float beforeName = 0.4f;
    Appear();
    BaseMenuUI::FindGameObject(card.Get(), "Name")->SetLocalScale(hidden);
    running.push_back(Pop("Name", beforeName, 1.1f));
    running.push_back(Pop("Ribbon/Text", 0, 1.5f));
}
void CardMotion::LieBeneath(float seconds) {
    constexpr float blink = 0.1f;  // by then the other card covers it, even if that one is still fading in
    Rest();
    card->rectangle->alpha = 0;
    BaseMenuUI::FindGameObject(card.Get(), "Ribbon")->SetLocalScale(hidden);
    running = {Tweens::Alpha(card->rectangle, 1, blink).Delay(seconds - blink), Pop("Ribbon", seconds, 1.2f)};
}
void CardMotion::ShowBadge() {
    constexpr float delay = 3.8f, seconds = 0.3f;
    Node* badge = BaseMenuUI::FindGameObject(card.Get(), "Ribbon");
    running.back().Drop();  // the badge replaces its ribbon
    badge->SetLocalScale(hidden);
    running.back() = Tweens::InTurn(
        badge, {Tweens::Pause(badge, delay).WhenDone(badge, [] { AudioManager::Play(SoundType::BestSetBadge); }),
                Tweens::Scale(badge, {1, 1}, seconds)});
}
