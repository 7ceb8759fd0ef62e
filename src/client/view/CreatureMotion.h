// Runs the animations of a familiar or an enemy: which frame is shown now, what follows, and what is heard.
#pragma once
#include "base/Random.h"
#include "client/view/CreatureStorage.h"
#include "model/config/CommonValues.h"

template <class Type, class Animation>
class CreatureMotion {
public:
    const Creature<Type, Animation>* looks = nullptr;  // null for no creature

    // Starts the animation from its beginning, whatever is playing now. One that the creature lacks is ignored.
    void Play(Animation wanted) {
        if (!looks || !looks->DoesHaveAnimation(wanted)) return;
        animation = wanted;
        steps.clear();
        for (int i = 0; i < looks->GetAnimationFrameCount(wanted); i++)
            steps.insert(steps.end(), std::size_t(std::max(1, looks->GetAnimationFrameCount(wanted, i))), i);
        next = rounds = 0;
        heard = -1;
        time = 0;
        isPlaying = !steps.empty();
        if (isPlaying) ShowStep();
    }
    void FreezeAtEndOf(Animation wanted) {
        Play(wanted);
        if (!steps.empty()) frame = steps.back();
        isPlaying = false;
    }
    // Advances by at most one frame, so that animations slow down on a slow device.
    void Step(float seconds) {
        Blink(seconds);
        if (!isPlaying) return;
        const int rate = looks->GetAnimation(animation).frameRate;
        time += seconds;
        if (rate <= 0 || time <= 1 / float(rate)) return;
        time -= 1 / float(rate);
        ShowStep();
    }

    Animation Current() const { return animation; }
    int Frame() const { return frame; }
    bool IsPlaying() const { return isPlaying; }  // false after an animation that nothing follows
    bool MustEnd() const { return isPlaying && looks->GetAnimation(animation).playToEnd; }
    const Sprite* Picture() const { return looks ? looks->GetAnimationSprite(animation, frame) : nullptr; }
    Vector2 Pivot() const { return looks->GetAnimationSpritePivot(animation, frame); }
    bool IsBlinking() const { return isBlinking; }
    int TakeSound() { return std::exchange(sound, 0); }  // the sound of a new frame; 0 for none

private:
    void Blink(float seconds) {
        untilBlink -= seconds;
        if (untilBlink >= 0) return;
        isBlinking = !isBlinking;
        untilBlink = isBlinking
                         ? ConfigData::eyeLidsBlinkTime
                         : Random::Range(ConfigData::doEyeLidsBlinkMinCooldown, ConfigData::doEyeLidsBlinkMaxCooldown);
    }
    // The next animation shows its first frame within the same step.
    void ShowStep() {
        const auto& clip = looks->GetAnimation(animation);
        const int count = int(steps.size());
        const auto end = [&] {
            isPlaying = false;
            if (clip.nextAnimation != Animation{}) Play(clip.nextAnimation);
        };
        if (next >= count) {
            if (!clip.loop) return end();
            next = 0;
            heard = -1;
        }
        frame = steps[std::size_t(next++)];
        if (const int its = looks->GetAnimationSoundType(animation, frame); its && frame != std::exchange(heard, frame))
            sound = its;
        if (!clip.loop || next < count) return;
        rounds++;
        if (clip.maxLoopCount > 0 && rounds >= clip.maxLoopCount) end();
    }

    Animation animation{};
    std::vector<int> steps;  // the frame of each of its ticks
    int next = 0, frame = 0, rounds = 0, heard = -1, sound = 0;
    float time = 0, untilBlink = 0;  // or until the blink ends
    bool isPlaying = false, isBlinking = false;
};
