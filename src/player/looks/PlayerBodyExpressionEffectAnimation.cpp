/*
 * Steps through a list of pictures in a loop, three a second, until Activate gets an empty list.
 */
#include "player/looks/PlayerBodyExpressionEffectAnimation.h"

#include "engine/scene/Clock.h"

void PlayerBodyExpressionEffectAnimation::Activate(const std::vector<const Sprite*>& pictures) {
    constexpr Vector2 overTheHead{0.13f, 0.2f};  // from the torso's joint
    // Only the address is kept, so the vector must outlive its use here.
    frames = pictures.empty() ? nullptr : &pictures;
    timer = 0;
    frameIndex = 0;
    picture = {.sprite = frames ? pictures[0] : nullptr, .place = overTheHead, .order = 110, .staysReadable = true};
}

void PlayerBodyExpressionEffectAnimation::Update() {
    constexpr float framesASecond = 3;
    if (!frames) return;
    timer += Clock::deltaTime * framesASecond;
    if (timer < 1) return;
    // Drops whole steps: 2.4 moves on by one picture and leaves 0.4.
    timer = std::fmod(timer, 1.0f);
    frameIndex = (frameIndex + 1) % frames->size();
    picture.sprite = (*frames)[frameIndex];
}
