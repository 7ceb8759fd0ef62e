// One of the six parts of an avatar. It steps through its animations, shows in each of its slots what the avatar wears
// there, and draws all of that itself: the pictures have no nodes of their own.
//
// The parts of an avatar in a world follow its Player; those of copies elsewhere only have a player's record.
// Implemented by topic: AnimatorBrindle.cpp (which animation, and its ticks), AnimatorFrames.cpp (what a tick shows),
// AnimatorSlots.cpp (what is worn, drawing).
#pragma once
#include <memory>

#include "client/looks/AvatarParts.h"
#include "client/looks/PlayerBodyExpressionEffectAnimation.h"
#include "engine/draw/Drawable.h"
#include "model/config/ItemTypes.h"
#include "model/world/BlockType.h"

class EffectAnimatorBrindle;
struct Affine;
class FishingLine;
class Player;
class PlayerData;
class WearableAnimatorBrindle;
class WearableMeter;
enum class Gender : std::int32_t;

// One slot of a part, and what the avatar wears there.
struct AvatarSlot {
    AnimationHotSpots hotSpot = AnimationHotSpots::None;
    BlockType blockType = BlockType::None;
    Vector2 originalPosition;
    int originalOrderInLayer = 0;
    bool enabledWhenFemale = false;
    PartSprite picture, child;  // some hats, ears and eyebrows have a second piece in front of or behind other slots
    std::unique_ptr<WearableAnimatorBrindle> wearableAnimator;
    std::unique_ptr<WearableMeter> wearableMeter;
};

class AnimatorBrindle : public Drawable {
public:
    using Slot = AvatarSlot;

    AnimatorBrindle();
    ~AnimatorBrindle() override;

    // --- Called first: which part it is, and its owner. Without an owner, copiedPlayerData says what it wears.
    void Build(AnimatorBrindleType type, Player* owner);
    Ref<Player> myPlayerScript;
    Ref<PlayerData> copiedPlayerData;
    Ref<AnimatorBrindle> headAnimator, torsoAnimator;
    std::unique_ptr<EffectAnimatorBrindle> effectAnimator;  // on the part that holds weapons

    void MyStart();
    void Start() override;
    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

    // --- Playing. Callers ask ShouldPlay before Play.
    void Play(AnimationNames animation, Vector2 target = {}, float forceKeepOnTime = 0, int frameNumber = 0);
    bool ShouldPlay(AnimationNames animation, bool overrideKeepAnimationOn, bool dontCheckCurrentAnimation);
    // Shows one tick and stops there; returns how many the animation has.
    int GoToFrameAndStayThere(AnimationNames animation, int frameNumber);

    // While the countdown runs, ShouldPlay refuses other animations unless it is overridden.
    void SetKeepThisAnimationOnCooldownCounter(float forceKeepOnTime);
    float GetKeepThisAnimationOnCooldownCounter() const { return std::max(keepThisAnimationOnCooldownCounter, 0.0f); }
    bool CanOverrideAnimation() const { return keepThisAnimationOnCooldownCounter <= 0; }

    AnimationNames GetCurrentAnimation() const { return currentAnimation; }
    void SetCurrentAnimation(AnimationNames animation) { currentAnimation = animation; }
    bool IsSameAnimation(AnimationNames animation) const { return animation == currentAnimation; }
    int GetCurrentFrameNumber() const { return currentFrameNumber; }
    int GetCurrentAnimationFrameCount() const;
    bool IsInLastFrame() const;
    float GetAnimationLength(AnimationNames animation) const;  // with those that follow it, in seconds
    bool GetIsPlaying() const { return isPlaying; }
    bool GetShouldPlayToEnd() const { return shouldPlayToEnd; }
    void ResetShouldPlayToEnd() { shouldPlayToEnd = false; }
    void ResetByPlayerPool();

    // --- What is worn
    AnimatorBrindleType GetType() const { return plan ? plan->type : AnimatorBrindleType::None; }
    std::vector<Slot>& Slots() { return slots; }
    const AvatarSlot* FindSlot(AnimationHotSpots hotSpot) const;
    AvatarSlot* FindSlot(AnimationHotSpots hotSpot) {
        return const_cast<Slot*>(std::as_const(*this).FindSlot(hotSpot));
    }
    BlockType BlockAt(AnimationHotSpots hotSpot) const;
    void ChangeHotSpotBlockType(int index, BlockType blockType, bool playAnimation);
    void SetGender(Gender gender);
    Ref<Node> hand;  // on the top arm: follows the grip of what it holds
    const PlayerData* Record() const;
    Gender GetGender() const;

    // --- Drawing
    void SetAlpha(float newAlpha) { alpha = newAlpha; }  // below 1 it dissolves (Dissolve.h)
    void SetSortingLayerName(BlockSortingLayerType layer);
    void SetSortingLayerOrder(int level);
    int SortingOrder(int baseOrder) const;
    // On the head: pupils move within the eyes, lids close them for a moment.
    struct Eyes {
        PartSprite pupilLeft, pupilRight, eyeLids;
    };
    std::unique_ptr<Eyes> eyes;

    // --- On the top arm: the line of a fishing rod
    Vector2 GetFishingLineStartPoint() const;  // in the scene, while the avatar waits for a fish; zero without a line

    // --- The pulse: the part swells for a while
    static constexpr float pulseAnimationTime = 7;
    void ActivatePulseAnimation();
    void ResetPulseAnimation();

    // On the head: the face says that a target is too far away.
    void SetNotNearEnoughFaceAnimationIsOn(bool isOn) { notNearEnoughFaceAnimationIsOn = isOn; }
    bool GetNotNearEnoughFaceAnimationIsOn() const { return notNearEnoughFaceAnimationIsOn; }

private:
    void StepTime();
    float SpeedMultiplier() const;
    void MyUpdate();
    void StepLoop(const AnimationsArray& entry);
    void StepOnce(const AnimationsArray& entry);
    bool EndAnimation(const AnimationsArray& entry);
    AnimationNames NextAnimation(const AnimationsArray& entry) const;
    void RollTalkPauses(const AnimationsArray& entry);

    const FramesArray* CurrentFrame(const AnimationsArray& entry, int& frameIndex) const;
    void UpdateHelper(const AnimationsArray& entry);
    const FramesArray& PoseOf(const AnimationsArray& entry, const FramesArray& frame) const;
    bool HoldsSpear() const;
    static void PlaceSlot(Slot& slot, const FramesArray& frame);
    void ShowSlot(Slot& slot, int frameIndex);
    void ShowPupils(int frameIndex);
    void CallHead(const FramesArray& frame);
    void PlayFrameSound(const FramesArray& frame, int frameIndex);
    void CheckToInstantiateEffect(const AnimationsArray& entry);
    void UpdateWrapperYOffsetAnimationHelper(const AnimationsArray& entry);
    void StepPulse();
    void DrawPiece(DrawList& list, const PartSprite& piece, const Affine& place, int clip) const;
    FishingLine* Line() const;

    const AvatarPart* plan = nullptr;
    PlayerBodyExpressionEffectAnimation bodyExpressionEffectAnimation;
    Vector2 myOriginalPosition;  // of the joint
    std::vector<Slot> slots;
    bool isStarted = false, isPlaying = false;
    AnimationNames currentAnimation = AnimationNames::None;
    int currentFrameNumber = 0;  // the next tick to show
    float animationTime = 0, timeToStayInOneFrame = 0;
    bool shouldPlayToEnd = false, shouldStopPlayingIfNewAnimationIsNotIdle = false;
    float keepThisAnimationOnCooldownCounter = 0;
    int loopCounter = 0;  // in the current phase
    bool isBreakOn = false;
    int loopAmountBeforeBreakAfterLastFrame = 0, loopAmountInBreak = 0;
    int lastRealFrameNumberForPlayAudio = -1, randomAudioIndexHelper = 0;
    bool notNearEnoughFaceAnimationIsOn = false;

    float alpha = 1;
    int sortingLayer = 0, sortingOrderLevel = 0;

    bool doPulseAnimation = false, pulseAnimationInitAndOutFlag = false;
    float pulseAnimationLerpValue = 0.5f, pulseAnimationTimeCounter = 0, pulseAnimationFrom = 1.45f;
};
