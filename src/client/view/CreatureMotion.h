// How the animation of a familiar or an enemy runs: which frame is seen now, what follows, what is heard.
#pragma once
#include "base/Random.h"
#include "client/view/CreatureStorage.h"
#include "model/config/CommonValues.h"

template <class Type, class Animation>
class CreatureMotion {
public:
    const Creature<Type, Animation>* looks = nullptr;  // or nobody

    // From its beginning, whatever runs now; one that the creature lacks changes nothing.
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
    // At most one frame at a time: on a slow device it goes on slowly.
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
    bool IsPlaying() const { return isPlaying; }  // false at the end of one that is followed by nothing
    bool MustEnd() const { return isPlaying && looks->GetAnimation(animation).playToEnd; }
    const Sprite* Picture() const { return looks ? looks->GetAnimationSprite(animation, frame) : nullptr; }
    Vector2 Pivot() const { return looks->GetAnimationSpritePivot(animation, frame); }
    bool IsBlinking() const { return isBlinking; }
    int TakeSound() { return std::exchange(sound, 0); }  // that a frame has brought; 0 for none

private:
    void Blink(float seconds) {
        untilBlink -= seconds;
        if (untilBlink >= 0) return;
        isBlinking = !isBlinking;
        untilBlink = isBlinking
                         ? ConfigData::eyeLidsBlinkTime
                         : Random::Range(ConfigData::doEyeLidsBlinkMinCooldown, ConfigData::doEyeLidsBlinkMaxCooldown);
    }
    // What follows an animation shows its first frame within the same step.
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
    float time = 0, untilBlink = 0;  // or until its end
    bool isPlaying = false, isBlinking = false;
};
