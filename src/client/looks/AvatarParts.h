// What an avatar consists of and what its parts can play, as assets/looks/animations.txt says. That file opens with a
// description of its own words.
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

// One picture of a part: where it stands, how it is turned, and how long it stays. Lengths are scene units.
struct FramesArray {
    Vector2 myOffset;                                     // from the part's own place
    float myEulerAngles = 0;                              // degrees, counter-clockwise for an avatar that faces right
    float heldItemAngle = -32;                            // of what the hand holds; it does not turn with the arm
    int frameCount = 1;                                   // ticks
    AnimationNames headAnimation = AnimationNames::None;  // the head is to show this face
    bool playAudio = false;
    SoundType soundType{};
    AnimationHotSpots soundSlot = AnimationHotSpots::None;  // whose block the sound belongs to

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
    int maxLoopCount = 0;  // then the next animation follows; 0: for ever
    bool playToEnd = false, stopPlayingNewAnimationIsNotIdle = false;
    bool pausesTalking = false;  // holds still now and then
    bool hidesHeldItems = false;
    std::vector<FramesArray> framesArray;
    std::vector<int> realFramesArray;     // the frame of each tick
    std::vector<FramesArray> bareHanded;  // for each tick, how the part stands instead while the avatar holds nothing
    int dieCloudTick = -1;                // the avatar bursts into a cloud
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
    std::array<std::int16_t, std::size_t(AnimationNames::END_OF_THE_ENUM)> places{};  // in the list, from 1
};

namespace AvatarParts {
const AvatarPart& Get(AnimatorBrindleType type);
bool IsFace(AnimationNames animation);  // moves the head; the others the body
// Which of its pictures an item shows in a slot, by animation and frame; -1 shows nothing.
const AnimationStorage::FrameRules& PicturesOf(AnimationHotSpots slot);
// Replaces what is known; logs a faulty line and leaves it out. Without a call the game's own file is read.
void Load(const std::string& text, const std::string& name);
}  // namespace AvatarParts
