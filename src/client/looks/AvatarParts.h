// What an avatar consists of and what its parts can play. Read from assets/looks/animations.txt, which begins with a
// description of its format.
#pragma once
#include <array>
#include <filesystem>
#include <string>
#include <vector>

#include "base/Vectors.h"
#include "client/audio/SoundType.h"
#include "client/view/AnimationStorage.h"
#include "model/config/AvatarTypes.h"

enum class AnimatorBrindleType : std::int32_t { None, Legs, Torso, Head, TopArm, BottomArm, Back };

constexpr bool IsHeldItem(AnimationHotSpots slot) {
    return slot == AnimationHotSpots::TopArmItem || slot == AnimationHotSpots::BottomArmItem;
}

// One frame of a part: its position, its rotation, and how long it stays. Lengths are scene units.
struct FramesArray {
    Vector2 myOffset;                                     // relative to the part's own place
    float myEulerAngles = 0;                              // degrees, counter-clockwise for an avatar that faces right
    float heldItemAngle = -32;                            // of what the hand holds; it does not turn with the arm
    int frameCount = 1;                                   // ticks
    AnimationNames headAnimation = AnimationNames::None;  // the head shows this face
    bool playAudio = false;
    SoundType soundType{};
    AnimationHotSpots soundSlot = AnimationHotSpots::None;  // whose item the sound belongs to

    struct SlotChange {  // what one slot does differently in this frame
        AnimationHotSpots slot = AnimationHotSpots::None;
        Vector2 childOffset;
        int childOrderInLayer = -1;  // -1: its usual one
    };
    std::vector<SlotChange> slotChanges;
};

struct AnimationsArray {
    AnimationNames animation = AnimationNames::None, nextAnimation = AnimationNames::None;
    int frameRate = 10;  // ticks a second
    bool loop = false;
    int maxLoopCount = 0;  // then the next animation follows; 0: forever
    bool playToEnd = false, stopPlayingNewAnimationIsNotIdle = false;
    bool pausesTalking = false;  // holds still now and then
    bool hidesHeldItems = false;
    std::vector<FramesArray> framesArray;
    std::vector<int> realFramesArray;     // the frame of each tick
    std::vector<FramesArray> bareHanded;  // for each tick, the frame to use while the avatar holds nothing
    int dieCloudTick = -1;                // at which the avatar bursts into a cloud
    std::string mood;                     // a sign over the head while it lasts: "moods/love"

    float TimeToStayInOneFrame() const;
    int TickCount() const { return int(realFramesArray.size()); }
};

struct AvatarSlotPlan {
    AnimationHotSpots hotSpot = AnimationHotSpots::None;
    Vector2 place;
    int orderInLayer = 0;
    bool enabledWhenFemale = false;  // and hidden on men
};

struct AvatarPart {
    AnimatorBrindleType type = AnimatorBrindleType::None;
    Vector2 place;  // of its joint
    std::vector<AvatarSlotPlan> slots;
    std::vector<AnimationsArray> animationsArray;

    const AnimationsArray* Find(AnimationNames animation) const;

private:
    friend class AvatarPartsReader;
    std::array<std::int16_t, std::size_t(AnimationNames::END_OF_THE_ENUM)> places{};  // index + 1; 0 for none
};

namespace AvatarParts {
const AvatarPart& Get(AnimatorBrindleType type);
bool IsFace(AnimationNames animation);  // moves the head; the others move the body
// Which of its pictures an item shows in a slot, by animation and frame; -1 for none.
const AnimationStorage::FrameRules& PicturesOf(AnimationHotSpots slot);
// Replaces what is loaded; faulty lines are logged and skipped. Without a call, the game's own file is read.
void Load(const std::string& text, const std::string& name);
}  // namespace AvatarParts
