#include "client/ui/hud/DestroyTextAnimation.h"

#include <algorithm>

#include "base/Random.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/world/WorldController.h"
#include "engine/scene/Clock.h"
#include "engine/text/TextLabel.h"
#include "engine/ui/Label.h"

void DestroyTextAnimation::SetText(const std::string& text) {
    if (auto* inWorld = GetComponent<TextLabel>()) return inWorld->SetText(text);
    if (auto* onScreen = GetComponent<Label>()) onScreen->SetText(text);
}
void DestroyTextAnimation::SetColor(Color color) {
    if (auto* inWorld = GetComponent<TextLabel>()) inWorld->color = color.WithAlpha(inWorld->color.a);
    if (auto* onScreen = GetComponent<Label>()) onScreen->color = color.WithAlpha(onScreen->color.a);
}
void DestroyTextAnimation::SetAlpha(float alpha) {
    if (auto* inWorld = GetComponent<TextLabel>()) inWorld->color.a = alpha;
    if (auto* onScreen = GetComponent<Label>()) onScreen->color.a = alpha;
}

void DestroyTextAnimation::StartAnimation(bool fadesIn) {
    started++;
    isPlaying = true;
    progress = fadesIn ? 0 : colorTweenStopVisiblePoint;
    if (moveToRandomXOffsetMax > 0) moveToOffset.x = Random::Range(-moveToRandomXOffsetMax, moveToRandomXOffsetMax);
    const Player* player = relativeToPlayer ? LocalAvatar() : nullptr;
    followed = player ? player->node->Position().XY() : Vector2{};
    startPosition = node->LocalPosition().XY() - followed;
    SetAlpha(fadesIn ? 0 : 1);
}

void DestroyTextAnimation::Update() {
    if (!isPlaying) return;
    progress = std::min(1.0f, progress + Clock::deltaTime * animationSpeed);
    const float in = progress / colorTweenStopVisiblePoint, out = (1 - progress) / (1 - colorTweenStartHiddenPoint);
    SetAlpha(std::clamp(std::min(in, out), 0.0f, 1.0f));
    if (const Player* player = relativeToPlayer ? LocalAvatar() : nullptr) {
        followed = player->node->Position().XY();
        if (player->IsPlayerDead()) progress = 1;
    }
    node->SetLocalPosition(followed + startPosition + moveToOffset * progress);
    if (progress < 1) return;
    isPlaying = false;
    doNotDestroyAtEnd ? node->SetActive(false) : Destroy(node);
}
