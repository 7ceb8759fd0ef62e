// What one tick of an animation does to a part: its position and rotation, the positions, orders and pictures of its
// slots, the face that goes with it, and its sound.
#include "base/Random.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/looks/AnimatorBrindle.h"
#include "client/looks/AvatarBody.h"
#include "client/session/ControllerHelper.h"
#include "client/view/GenericStorage.h"
#include "engine/scene/Node.h"
#include "features/fishing/Fishing.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarAnimations.h"
#include "model/config/rules/AvatarLook.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/config/rules/Faces.h"
#include "model/config/rules/Minigames.h"
#include "model/config/rules/WornItems.h"
#include "model/player/PlayerData.h"

using enum AnimationHotSpots;

namespace {
// Long things are drawn slanting upward from the grip.
constexpr float levelSpear = -40;
constexpr Vector2 tipOfRod{0.23f, 0.18f};
}  // namespace

// Null for a tick beyond the last.
const FramesArray* AnimatorBrindle::CurrentFrame(const AnimationsArray& entry, int& frameIndex) const {
    if (currentFrameNumber < 0 || currentFrameNumber >= entry.TickCount()) return nullptr;
    frameIndex = entry.realFramesArray[std::size_t(currentFrameNumber)];
    return &entry.framesArray[std::size_t(frameIndex)];
}

const FramesArray& AnimatorBrindle::PoseOf(const AnimationsArray& entry, const FramesArray& frame) const {
    const PlayerData* record = entry.bareHanded.empty() ? nullptr : Record();
    const bool isBare = record && record->hotSpotsBlockTypes[TopArmItem] == BlockType::None;
    return isBare ? entry.bareHanded[std::size_t(currentFrameNumber)] : frame;
}

void AnimatorBrindle::UpdateHelper(const AnimationsArray& entry) {
    int frameIndex = 0;
    const FramesArray* frame = CurrentFrame(entry, frameIndex);
    if (!frame) return;
    const FramesArray& pose = PoseOf(entry, *frame);
    const bool isThrust = currentAnimation == AnimationNames::Hit && currentFrameNumber == 0 && HoldsSpear();
    node->SetLocalPosition(myOriginalPosition + pose.myOffset);
    node->SetLocalRotation(isThrust ? 0 : pose.myEulerAngles);
    for (Slot& slot : slots) {
        PlaceSlot(slot, pose);
        ShowSlot(slot, frameIndex);
        if (slot.hotSpot != TopArmItem) continue;
        if (isThrust) slot.picture.angle = levelSpear;
        if (hand) hand->SetLocalPosition(slot.picture.place);
        if (FishingLine* line = Line(); line && myPlayerScript->IsFishing())
            line->SetLineStartPoint(node->ToScene().Point(slot.picture.Point(tipOfRod)));
    }
    if (eyes) ShowPupils(frameIndex);
    CallHead(*frame);
    PlayFrameSound(*frame, frameIndex);
    lastRealFrameNumberForPlayAudio = frameIndex;
}

void AnimatorBrindle::PlaceSlot(Slot& slot, const FramesArray& frame) {
    Vector2 place = slot.originalPosition;
    int order = slot.originalOrderInLayer;
    for (const FramesArray::SlotChange& change : frame.slotChanges) {
        if (change.slot != slot.hotSpot) continue;
        place += change.childOffset;
        if (change.childOrderInLayer >= 0) order = change.childOrderInLayer;
    }
    slot.picture.place = slot.child.place = place;
    if (IsHeldItem(slot.hotSpot)) slot.picture.angle = frame.heldItemAngle - frame.myEulerAngles;
    slot.picture.order = order;
    constexpr int behindHat = -7, beforeEyebrows = 1;
    slot.child.order = order + (slot.hotSpot == Eyebrows ? beforeEyebrows : behindHat);
}

// Items of two pieces store the second one as their female picture, whoever wears them.
void AnimatorBrindle::ShowSlot(Slot& slot, int frameIndex) {
    slot.picture.sprite = slot.child.sprite = nullptr;
    GenericStorage* storage = ControllerHelper::genericStorage;
    if (!storage || slot.hotSpot == PupilLeft || slot.hotSpot == PupilRight) return;  // ShowPupils handles those
    const BlockType block = slot.blockType;
    const auto picture = [&](Gender gender, BlockType type, bool useAlternative = false) {
        return storage->GetAnimationSprite(gender, type, slot.hotSpot, currentAnimation, frameIndex, useAlternative);
    };
    const bool hasChild = (slot.hotSpot == Hat && ConfigData::ShouldUseHatChild(block)) ||
                          (slot.hotSpot == TopEarRing && ConfigData::ShouldUseTopEarRingChild(block));
    if (slot.hotSpot == Hair && !ConfigData::ShouldUseNormalHair(BlockAt(Hat))) {
        slot.picture.sprite = picture(GetGender(), block, true);
    } else if (hasChild) {
        slot.picture.sprite = picture(Gender::Male, block);
        slot.child.sprite = picture(Gender::Female, block);
        if (slot.child.sprite == slot.picture.sprite) slot.child.sprite = nullptr;  // it has one piece only
    } else if (slot.hotSpot == Eyebrows && ConfigData::ShouldUseEyebrowsChild(block)) {
        if (!ConfigData::ShouldEyebrowsChildHideEyebrows(block))
            slot.picture.sprite = picture(Gender::Male, BlockType::BasicEyebrows);
        slot.child.sprite = picture(Gender::Female, block);
    } else {
        const bool hidesUnderwear = block == BlockType::Underwear && (ConfigData::ShouldHideUnderwear(BlockAt(Torso)) ||
                                                                      ConfigData::ShouldHideUnderwear(BlockAt(Legs)));
        if (!hidesUnderwear) slot.picture.sprite = picture(GetGender(), block);
    }
}

// Closed eyes have no pupils, and neither have eyes under some lenses.
void AnimatorBrindle::ShowPupils(int frameIndex) {
    GenericStorage* storage = ControllerHelper::genericStorage;
    const auto show = [&](PartSprite& pupil, AnimationHotSpots slot) {
        const BlockType worn = BlockAt(slot);
        const auto picture = [&](BlockType type) {
            return storage->GetAnimationSprite(GetGender(), type, slot, currentAnimation, frameIndex, false);
        };
        pupil.sprite = !storage ? nullptr : picture(worn == BlockType::None ? BlockType::BasicPupil : worn);
    };
    show(eyes->pupilLeft, PupilLeft);
    show(eyes->pupilRight, PupilRight);
}

void AnimatorBrindle::CallHead(const FramesArray& frame) {
    if (frame.headAnimation == AnimationNames::None || !headAnimator) return;
    AnimationNames face = frame.headAnimation;
    if (const PlayerData* record = Record())
        face = ConfigData::GetSpecialAnimationByFaceAndMask(record->hotSpotsBlockTypes[Face],
                                                            record->hotSpotsBlockTypes[Mask], face);
    if (headAnimator->ShouldPlay(face, true, false)) headAnimator->Play(face);
}

void AnimatorBrindle::PlayFrameSound(const FramesArray& frame, int frameIndex) {
    if (!myPlayerScript || !frame.playAudio || lastRealFrameNumberForPlayAudio == frameIndex) return;
    const float distance = myPlayerScript->DistanceFromLocalPlayer();
    if (frame.soundType != SoundType::PlayerStep) {
        AudioManager::Play(frame.soundType, BlockAt(frame.soundSlot), distance);
        return;
    }
    const BlockType shoes = BlockAt(Shoes), ground = myPlayerScript->GetBelowBlockTypeWithCollider();
    if (!ConfigData::ShouldNotDoStepAudio(shoes)) {
        constexpr int clips = 5;  // never the same one twice in a row
        randomAudioIndexHelper = (randomAudioIndexHelper + Random::Range(1, clips)) % clips;
    }
    if (ConfigData::ShouldNotDoStepAudio(shoes) || ConfigData::IsBlockSpring(ground) ||
        ConfigData::IsBlockElastic(ground) || ConfigData::IsBlockHot(ground) || ConfigData::IsBlockPinball(ground))
        return;
    AudioManager::Play(SoundType::PlayerStep, ConfigData::GetBlockMaterialClass(ground), distance,
                       randomAudioIndexHelper);
    if (ConfigData::ShouldDoExtraStepJumpOrLandingAudio(shoes))
        AudioManager::Play(SoundType::PlayerStepExtra, shoes, distance, randomAudioIndexHelper);
}

// A dying avatar bursts into a cloud. Crowns, bird masks and the like have a special one.
void AnimatorBrindle::CheckToInstantiateEffect(const AnimationsArray& entry) {
    if (entry.dieCloudTick != currentFrameNumber || !myPlayerScript) return;
    BlockType look = BlockType::None;
    if (headAnimator) {
        const BlockType hat = headAnimator->BlockAt(Hat), eyebrows = headAnimator->BlockAt(Eyebrows),
                        beard = headAnimator->BlockAt(Beard);
        if (ConfigData::ShouldDoSpecialDieCloudByHatType(hat))
            look = hat;
        else if (ConfigData::ShouldDoSpecialDieCloudByEyebrowsType(eyebrows))
            look = eyebrows;
        else if (ConfigData::ShouldDoSpecialDieCloudByBeardType(beard))
            look = beard;
    }
    myPlayerScript->BurstIntoCloud(look);
}

// Some shoes make their wearer hover up and down.
void AnimatorBrindle::UpdateWrapperYOffsetAnimationHelper(const AnimationsArray& entry) {
    if (plan->type != AnimatorBrindleType::Legs) return;
    const BlockType shoes = BlockAt(Shoes);
    if (!ConfigData::ShouldUsePlayerYOffsetAnimationByBlockType(shoes)) return;
    int index = 0;
    if (ConfigData::ShouldUsePlayerYOffsetAnimationByAnimation(currentAnimation) && !CurrentFrame(entry, index)) return;
    const float lift = ConfigData::GetPlayerYOffset(shoes);
    if (myPlayerScript)
        myPlayerScript->UpdateDirectionWrapperPositionAnimation(index, lift);
    else
        node->Parent()->SetLocalPosition({0, AvatarBody::BobOf(index) + lift});
}

// --- The fishing line

FishingLine* AnimatorBrindle::Line() const {
    return myPlayerScript && GetType() == AnimatorBrindleType::TopArm ? myPlayerScript->fishingLine.Get() : nullptr;
}

Vector2 AnimatorBrindle::GetFishingLineStartPoint() const {
    const AnimationsArray* waiting = Line() ? plan->Find(AnimationNames::FishingIdle) : nullptr;
    const Slot* held = FindSlot(TopArmItem);
    if (!waiting || !held || !ConfigData::IsFishingRod(held->blockType)) return {};
    const FramesArray& frame = waiting->framesArray.front();
    const PartSprite arm{.place = myOriginalPosition + frame.myOffset, .angle = frame.myEulerAngles};
    const PartSprite rod{.place = arm.Point(held->originalPosition), .angle = frame.heldItemAngle};
    return node->Parent()->ToScene().Point(rod.Point(tipOfRod));
}
