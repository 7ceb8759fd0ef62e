#include "client/looks/PlayerBodyExpressionEffectAnimation.h"

#include "client/looks/Series.h"
#include "engine/scene/Clock.h"

void PlayerBodyExpressionEffectAnimation::Activate(const std::string& pictures) {
    constexpr Vector2 overTheHead{0.15f, 0.21f};  // from the torso's joint
    frames.clear();
    picture.sprite = nullptr;
    if (pictures.empty()) return;
    frames = FindSeries(pictures);
    timer = 0;
    frameIndex = 0;
    picture = {
        .sprite = frames.empty() ? nullptr : frames[0], .place = overTheHead, .order = 110, .staysReadable = true};
}

void PlayerBodyExpressionEffectAnimation::Update() {
    constexpr float framesASecond = 3;
    if (frames.empty()) return;
    timer += Clock::deltaTime * framesASecond;
    if (timer < 1) return;
    timer = std::fmod(timer, 1.0f);
    frameIndex = (frameIndex + 1) % frames.size();
    picture.sprite = frames[frameIndex];
}
