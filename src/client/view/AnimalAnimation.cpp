#include "client/view/AnimalAnimation.h"

#include "base/Random.h"

AnimalAnimation::AnimalAnimation(const SpriteStorage::AnimalAnimations& animations) : animations(&animations) {
    Idle();
}

void AnimalAnimation::ActivateToFullState() {
    Play(animations->animalAnimationFull, 0);
    playsNext = false;
}

// After its product has been taken, it idles for two periods before it plays again.
void AnimalAnimation::DeactivateToFullState() { Idle(); }

void AnimalAnimation::Update(float seconds) {
    if (cooldown > 0 && (cooldown -= seconds) <= 0) ChangeAnimation();
    if (current->sprites.size() < 2 || (timer += seconds * current->animationSpeed) < 1) return;
    timer -= std::floor(timer);
    if (++frameIndex < current->sprites.size()) return;
    frameIndex = 0;
    if (loopsLeft > 0 && --loopsLeft == 0) ChangeAnimation();
}

const Sprite* AnimalAnimation::Picture() const {
    return frameIndex < current->sprites.size() ? current->sprites[frameIndex] : nullptr;
}

void AnimalAnimation::Play(const Animation& animation, int loops) {
    current = &animation;
    loopsLeft = loops;
    timer = cooldown = 0;
    frameIndex = 0;
}

void AnimalAnimation::Idle() {
    const Animation& idle = animations->animalAnimationIdle;
    Play(idle, 0);
    cooldown = Random::Range(idle.cooldownToChange - idle.cooldownMinMax, idle.cooldownToChange + idle.cooldownMinMax);
}

void AnimalAnimation::ChangeAnimation() {
    if (!std::exchange(playsNext, !playsNext)) return Idle();
    const Animation& play = animations->animalAnimationsArray[Random::Value() > 0.5f ? 0 : 1];
    Play(play, play.loopCount);
}
