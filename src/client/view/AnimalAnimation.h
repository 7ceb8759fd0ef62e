// An animal on its tile: it idles for a while, plays one of its two animations, and idles again. An animal with
// something to collect shows that until it is taken.
#pragma once
#include "client/view/SpriteStorage.h"

class AnimalAnimation {
public:
    explicit AnimalAnimation(const SpriteStorage::AnimalAnimations& animations);

    void ActivateToFullState();
    void DeactivateToFullState();
    void Update(float seconds);
    const Sprite* Picture() const;  // null when the animation has none

private:
    using Animation = SpriteStorage::AnimalAnimationArray;
    void Play(const Animation& animation, int loops);
    void Idle();
    void ChangeAnimation();

    const SpriteStorage::AnimalAnimations* animations;
    const Animation* current = nullptr;
    bool playsNext = true;  // otherwise the next change leads to idling
    float timer = 0;        // the share of the current frame
    std::size_t frameIndex = 0;
    int loopsLeft = 0;   // 0: no end
    float cooldown = 0;  // seconds until the next change; 0: none is due
};
