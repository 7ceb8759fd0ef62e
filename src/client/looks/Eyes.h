// Eyes look where the avatar aims, roll with some poses, and blink every few seconds.
#pragma once
#include "base/Vectors.h"
#include "model/config/AvatarStates.h"
#include "model/config/AvatarTypes.h"
#include "model/world/BlockType.h"

class AnimatorBrindle;
class HotSpots;
enum class Gender : std::int32_t;

// The offsets of the pupils from their resting place, in scene units.
void SetPupilOffset(AnimationNames face, BlockType hat, BlockType lenses, PlayerDirection left, PlayerDirection right,
                    Vector2& leftOffset, Vector2& rightOffset);

class AvatarEyes {
public:
    void Look(PlayerDirection leftWay, PlayerDirection rightWay);
    void Roll(AnimationNames pose, int tick);  // as the pose demands; most leave the eyes as they are
    void Place(AnimatorBrindle& head, const HotSpots& worn) const;
    void Blink(AnimatorBrindle& head, const HotSpots& worn, Gender gender);  // once a frame

    static bool AreShut(AnimationNames face, AnimationNames pose);

private:
    PlayerDirection left = PlayerDirection::Center, right = PlayerDirection::Center;
    float untilNextBlink = 0;  // or until this one ends
    bool isBlinking = false;
};
