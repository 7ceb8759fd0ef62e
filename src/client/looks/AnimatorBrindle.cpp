#include "client/looks/AnimatorBrindle.h"

#include "base/Random.h"
#include "client/avatar/Player.h"
#include "client/looks/EffectAnimatorBrindle.h"
#include "client/looks/WearableAnimatorBrindle.h"
#include "client/looks/WearableMeter.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "model/config/Avatar.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarAnimations.h"
#include "model/config/rules/AvatarLook.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/player/PlayerData.h"

using enum AnimationNames;

AnimatorBrindle::AnimatorBrindle() = default;
AnimatorBrindle::~AnimatorBrindle() = default;

void AnimatorBrindle::Build(AnimatorBrindleType type, Player* owner) {
    plan = &AvatarParts::Get(type);
    myPlayerScript = owner;
    // The top arm hangs from a node that aims, which is already at the shoulder.
    if (type != AnimatorBrindleType::TopArm) myOriginalPosition = plan->place;
    sortingLayer = int(BlockSortingLayerType::Player);
    for (const AvatarSlotPlan& slot : plan->slots) {
        Slot& made = slots.emplace_back();
        made.hotSpot = slot.hotSpot;
        made.originalPosition = slot.place;
        made.originalOrderInLayer = slot.orderInLayer;
        made.enabledWhenFemale = slot.enabledWhenFemale;
    }
    if (type != AnimatorBrindleType::Head) return;
    constexpr int pupilsOriginalOrderInLayer = 54, eyeLidsOriginalOrderInLayer = 63;
    eyes = std::make_unique<Eyes>();
    eyes->pupilLeft.order = eyes->pupilRight.order = pupilsOriginalOrderInLayer;
    eyes->eyeLids.order = eyeLidsOriginalOrderInLayer;
    eyes->eyeLids.visible = false;
}

void AnimatorBrindle::Start() { MyStart(); }

void AnimatorBrindle::MyStart() {
    if (isStarted || !plan) return;
    isStarted = true;
    Play(plan->type == AnimatorBrindleType::Head ? FaceHappy : Idle);
}

const PlayerData* AnimatorBrindle::Record() const {
    return myPlayerScript ? myPlayerScript->myPlayerData.Get() : copiedPlayerData.Get();
}

// Spears are thrust, not swung.
bool AnimatorBrindle::HoldsSpear() const {
    return myPlayerScript && ConfigData::IsSpecialHitAnimationWeapon(myPlayerScript->GetTopArmBlockType());
}

// --- Which animation

void AnimatorBrindle::Play(AnimationNames animation, Vector2 target, float forceKeepOnTime, int frameNumber) {
    if (!isStarted) return;
    const AnimationsArray* entry = plan->Find(animation);
    if (!entry || entry->framesArray.empty()) return;
    currentAnimation = animation;
    animationTime = 0;
    lastRealFrameNumberForPlayAudio = -1;
    timeToStayInOneFrame = entry->TimeToStayInOneFrame();
    currentFrameNumber = std::max(frameNumber, 0);
    shouldPlayToEnd = entry->playToEnd;
    shouldStopPlayingIfNewAnimationIsNotIdle = entry->stopPlayingNewAnimationIsNotIdle;
    isBreakOn = false;
    RollTalkPauses(*entry);
    loopCounter = 0;
    keepThisAnimationOnCooldownCounter = forceKeepOnTime;

    bodyExpressionEffectAnimation.Activate(entry->mood);
    if (effectAnimator) effectAnimator->MasterAnimationStarts(animation, timeToStayInOneFrame, target);
    for (Slot& slot : slots)
        if (slot.wearableAnimator && slot.wearableAnimator->IsPlaying())
            slot.wearableAnimator->MasterAnimationChanged();
    for (Slot& slot : slots)
        if (slot.wearableMeter) slot.wearableMeter->MasterAnimationChanged();
    MyUpdate();
    isPlaying = true;
}

bool AnimatorBrindle::ShouldPlay(AnimationNames animation, bool overrideKeepAnimationOn,
                                 bool dontCheckCurrentAnimation) {
    const bool isIdle = animation == Idle || animation == MountFlying;
    if (animation == Dying || animation == UseRocket || animation == Jump || dontCheckCurrentAnimation ||
        (shouldStopPlayingIfNewAnimationIsNotIdle && !isIdle))
        shouldPlayToEnd = false;
    if (!dontCheckCurrentAnimation && animation == currentAnimation) return false;
    if (!overrideKeepAnimationOn && !CanOverrideAnimation()) return false;
    if (animation == StartFall && (currentAnimation == Fall || currentAnimation == FallParachute)) return false;
    return !shouldPlayToEnd || !isStarted;
}

void AnimatorBrindle::SetKeepThisAnimationOnCooldownCounter(float forceKeepOnTime) {
    keepThisAnimationOnCooldownCounter = forceKeepOnTime;
}

int AnimatorBrindle::GetCurrentAnimationFrameCount() const {
    const AnimationsArray* entry = plan ? plan->Find(currentAnimation) : nullptr;
    return entry ? entry->TickCount() : 0;
}
bool AnimatorBrindle::IsInLastFrame() const {
    const AnimationsArray* entry = plan ? plan->Find(currentAnimation) : nullptr;
    return entry && entry->TickCount() <= currentFrameNumber;
}

float AnimatorBrindle::GetAnimationLength(AnimationNames animation) const {
    float length = 0;
    std::vector<AnimationNames> seen;  // a cyclic chain counts once
    while (isStarted && std::find(seen.begin(), seen.end(), animation) == seen.end()) {
        const AnimationsArray* entry = plan->Find(animation);
        if (!entry) break;
        length += entry->TimeToStayInOneFrame() * float(entry->TickCount()) *
                  float(entry->loop ? std::max(entry->maxLoopCount, 0) : 1);
        seen.push_back(animation);
        animation = entry->nextAnimation;
    }
    return length;
}

void AnimatorBrindle::ResetByPlayerPool() {
    if (effectAnimator) effectAnimator->ResetByPlayerPool();
}

// --- Ticks

void AnimatorBrindle::Update() {
    StepTime();
    StepPulse();
    bodyExpressionEffectAnimation.Update();
    if (effectAnimator) effectAnimator->Update();
    for (Slot& slot : slots) {
        if (slot.wearableAnimator) slot.wearableAnimator->Update();
        if (slot.wearableMeter) slot.wearableMeter->Update();
    }
}

void AnimatorBrindle::StepTime() {
    if (isStarted && isPlaying) {
        animationTime += Clock::deltaTime * SpeedMultiplier();
        if (animationTime > timeToStayInOneFrame) {
            animationTime -= timeToStayInOneFrame;
            MyUpdate();
        }
    }
    if (keepThisAnimationOnCooldownCounter > 0) keepThisAnimationOnCooldownCounter -= Clock::deltaTime;
}

// A slow avatar moves its legs slowly.
float AnimatorBrindle::SpeedMultiplier() const {
    if (!myPlayerScript || !ConfigData::IsMoveAnimation(currentAnimation)) return 1;
    const float poisoned = myPlayerScript->animationSpeedPoisonedMultiplier, speed = myPlayerScript->runSpeed;
    if (poisoned < 1) return poisoned;
    if (speed < 0.7f) return ConfigData::playerSlowSlowWalkAnimationSpeedMultiplier;
    return speed < 1.3f ? ConfigData::playerSlowWalkAnimationSpeedMultiplier : 1;
}

void AnimatorBrindle::MyUpdate() {
    const AnimationsArray* entry = plan->Find(currentAnimation);
    if (!entry || entry->realFramesArray.empty()) return;
    entry->loop ? StepLoop(*entry) : StepOnce(*entry);
}

void AnimatorBrindle::StepLoop(const AnimationsArray& entry) {
    if (currentFrameNumber >= entry.TickCount()) {
        currentFrameNumber = 0;
        lastRealFrameNumberForPlayAudio = -1;
    }
    if (!isBreakOn) {
        UpdateHelper(entry);
        CheckToInstantiateEffect(entry);
    }
    if (currentFrameNumber >= entry.TickCount() - 1) loopCounter++;
    if (entry.maxLoopCount > 0 && loopCounter >= entry.maxLoopCount) {
        loopCounter = 0;
        if (EndAnimation(entry)) return;
    }
    UpdateWrapperYOffsetAnimationHelper(entry);
    if (isBreakOn && loopAmountInBreak > 0 && loopCounter >= loopAmountInBreak) {
        isBreakOn = false;
        loopCounter = 0;
        RollTalkPauses(entry);
    } else if (!isBreakOn && loopAmountBeforeBreakAfterLastFrame > 0 &&
               loopCounter >= loopAmountBeforeBreakAfterLastFrame) {
        isBreakOn = true;
        loopCounter = 0;
    }
    currentFrameNumber++;
}

void AnimatorBrindle::StepOnce(const AnimationsArray& entry) {
    if (currentAnimation == Hit && currentFrameNumber == 1 && HoldsSpear()) currentFrameNumber = 2;
    UpdateWrapperYOffsetAnimationHelper(entry);
    if (currentFrameNumber >= entry.TickCount()) {
        EndAnimation(entry);
        return;
    }
    UpdateHelper(entry);
    CheckToInstantiateEffect(entry);
    if (!shouldPlayToEnd && entry.TickCount() == 1) isPlaying = false;
    currentFrameNumber++;
    if (effectAnimator) effectAnimator->MasterSwings(currentAnimation, currentFrameNumber);
}

// Returns true if another animation has begun.
bool AnimatorBrindle::EndAnimation(const AnimationsArray& entry) {
    const AnimationNames next = NextAnimation(entry);
    if (next == None) {
        shouldPlayToEnd = isPlaying = false;
        return false;
    }
    Play(next);
    return true;
}

// With a parachute, holding jump makes the avatar glide down.
AnimationNames AnimatorBrindle::NextAnimation(const AnimationsArray& entry) const {
    if (entry.nextAnimation != Fall || !myPlayerScript || !Record()) return entry.nextAnimation;
    const BlockType back = Record()->hotSpotsBlockTypes[ConfigData::GetPlayerJumpModeAnimationHotSpot()];
    const bool glides =
        ConfigData::GetPlayerJumpModeForBlock(back) == PlayerJumpMode::Parachute && myPlayerScript->HoldsParachute();
    return glides ? FallParachute : Fall;
}

void AnimatorBrindle::RollTalkPauses(const AnimationsArray& entry) {
    loopAmountBeforeBreakAfterLastFrame = entry.pausesTalking ? Random::Range(25, 70) : 0;
    loopAmountInBreak = entry.pausesTalking ? Random::Range(5, 12) : 0;
}

int AnimatorBrindle::GoToFrameAndStayThere(AnimationNames animation, int frameNumber) {
    if (!plan) return 1;
    isStarted = true;
    const AnimationsArray* entry = plan->Find(animation);
    if (!entry || entry->realFramesArray.empty()) return 1;
    currentAnimation = animation;
    lastRealFrameNumberForPlayAudio = -1;
    currentFrameNumber = std::clamp(frameNumber, 0, entry->TickCount() - 1);
    bodyExpressionEffectAnimation.Activate(entry->mood);
    UpdateHelper(*entry);
    isPlaying = false;
    if (effectAnimator && animation == Shoot) effectAnimator->ShowFrame(currentFrameNumber);
    return entry->TickCount();
}

// --- The pulse

namespace {
constexpr float pulseLeast = 1.45f, pulseMost = 1.55f;
constexpr float pulseAnimationSpeed = 1, pulseAnimationInitAndOutSpeed = 15;
float ScaleBetween(float from, float to, float way) { return from + (to - from) * std::clamp(way, 0.0f, 1.0f); }
}  // namespace

void AnimatorBrindle::StepPulse() {
    if (!doPulseAnimation && !pulseAnimationInitAndOutFlag) return;
    const float speed = pulseAnimationInitAndOutFlag ? pulseAnimationInitAndOutSpeed : pulseAnimationSpeed;
    pulseAnimationLerpValue += Clock::deltaTime * speed;
    float scale = 1;
    if (pulseAnimationInitAndOutFlag) {
        scale = ScaleBetween(pulseAnimationFrom, doPulseAnimation ? pulseLeast : 1, pulseAnimationLerpValue);
        if (pulseAnimationLerpValue > 1) pulseAnimationInitAndOutFlag = false;
    } else {
        const float angle = 2 * std::numbers::pi_v<float> * std::min(pulseAnimationLerpValue, 1.0f);
        scale = ScaleBetween(pulseLeast, pulseMost, (std::sin(angle) + 1) / 2);
        pulseAnimationTimeCounter += Clock::deltaTime;
    }
    if (pulseAnimationLerpValue > 1) pulseAnimationLerpValue = 0;
    node->SetLocalScale({scale, scale});
    if (!doPulseAnimation || pulseAnimationTimeCounter <= pulseAnimationTime) return;
    doPulseAnimation = false;
    pulseAnimationFrom = scale;
    pulseAnimationInitAndOutFlag = true;
    pulseAnimationLerpValue = 0;
}

void AnimatorBrindle::ActivatePulseAnimation() {
    pulseAnimationTimeCounter = 0;
    if (doPulseAnimation) return;
    doPulseAnimation = pulseAnimationInitAndOutFlag = true;
    pulseAnimationLerpValue = 0;
    pulseAnimationFrom = node->LocalScale().x;
}

void AnimatorBrindle::ResetPulseAnimation() {
    doPulseAnimation = false;
    pulseAnimationInitAndOutFlag = true;
    pulseAnimationFrom = node->LocalScale().x;
    pulseAnimationLerpValue = 0;
    node->SetLocalScale({1, 1});
}
