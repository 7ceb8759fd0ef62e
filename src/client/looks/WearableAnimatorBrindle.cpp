#include "client/looks/WearableAnimatorBrindle.h"

#include "client/avatar/Player.h"
#include "engine/scene/Clock.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarAnimations.h"
#include "model/config/rules/AvatarColors.h"
#include "model/config/rules/AvatarLook.h"
#include "model/player/PlayerData.h"

using enum BlockType;

namespace {
// These pause during the listed animations; all others vanish.
bool HoldsStill(BlockType type) { return type == MaskOwl || type == HatAlienController; }
bool PlaysOnce(BlockType type) { return type == MaskLiarsNose || type == WingsIonThrusters; }

// Smooth noise, from 0 to 1.
float NoiseAt(float x) {
    const auto corner = [](float at) {
        const auto mixed = std::uint32_t(std::int32_t(at)) * 2654435761u;
        return float((mixed ^ mixed >> 15) & 0xFFFF) / 65535;
    };
    const float from = std::floor(x), way = x - from, smooth = way * way * (3 - 2 * way);
    return corner(from) + (corner(from + 1) - corner(from)) * smooth;
}
}  // namespace

WearableAnimatorBrindle::WearableAnimatorBrindle(AnimatorBrindle& master, PartSprite& item, Player* wearer)
    : master(&master), item(item), wearer(wearer) {}

WearableAnimatorBrindle::~WearableAnimatorBrindle() { item.color.a = 1; }

void WearableAnimatorBrindle::Play(BlockType newBlockType, AnimationHotSpots newSlot) {
    blockType = newBlockType;
    slot = newSlot;
    playsOnce = PlaysOnce(blockType);
    const auto* animations = WearableAnimationStorage::Get().GetAnimationArray(blockType);
    record = animations ? animations->Find(slot) : nullptr;
    Stop();
    if (!record || record->realFramesArray.empty()) return;
    if (master) currentMasterAnimation = master->GetCurrentAnimation();
    animationTime = 0;
    currentFrameNumber = FirstTick();
    isOver = playsOnce;
    isPlaying = wasPlaying = true;
    if (record->wearableAnimationType == WearableAnimationType::SpriteAnimation)
        Tick();
    else
        FadeItem();
}

void WearableAnimatorBrindle::Stop() {
    isPlaying = wasPlaying = false;
    own.sprite = nullptr;
}

void WearableAnimatorBrindle::Update() {
    own.HangOn(item, fromItem);
    if (!isPlaying) return;
    if (record->wearableAnimationType != WearableAnimationType::SpriteAnimation) return FadeItem();
    animationTime += Clock::deltaTime;
    if (animationTime <= record->TimeToStayInOneFrame()) return;
    animationTime -= record->TimeToStayInOneFrame();
    Tick();
}

void WearableAnimatorBrindle::FadeItem() {
    float way = 0;
    if (record->wearableAnimationType == WearableAnimationType::Noise) {
        constexpr float noiseSpeed = 15;
        noiseXValue = std::fmod(noiseXValue + Clock::deltaTime * noiseSpeed, 4096.0f);
        way = NoiseAt(noiseXValue);
    } else {
        phase += Clock::deltaTime * record->fadeSpeed;
        way = (std::sin(2 * std::numbers::pi_v<float> * std::min(phase, 1.0f)) + 1) / 2;
        if (phase >= 1) phase = 0;
    }
    item.color.a = record->minAlpha + (record->maxAlpha - record->minAlpha) * way;
}

// --- Pictures over the item

// One item shows another part of its pictures for each mood of the face.
int WearableAnimatorBrindle::FirstTick() const {
    const int count = int(record->realFramesArray.size());
    const int first = ConfigData::GetIndexForMultiLoopWearableAnimation(blockType, true, currentMasterAnimation, count);
    return first < count ? first : 0;
}
int WearableAnimatorBrindle::EndTick() const {
    const int count = int(record->realFramesArray.size());
    return std::min(ConfigData::GetIndexForMultiLoopWearableAnimation(blockType, false, currentMasterAnimation, count),
                    count);
}

bool WearableAnimatorBrindle::IsHeld() const {
    const auto& listed = record->doNotPlayWhenAnimationIsPlaying;
    return master && std::find(listed.begin(), listed.end(), master->GetCurrentAnimation()) != listed.end();
}

bool WearableAnimatorBrindle::IsShown() const {
    if (IsHeldItem(slot) && !item.sprite) return false;  // put away
    if (IsHeld() && !HoldsStill(blockType) && (!playsOnce || isOver)) return false;
    if (master && master->GetCurrentAnimation() == AnimationNames::JollyArms &&
        ConfigData::GetBlockHandItemType(blockType) == HandItemType::MeleeHeavy)
        return false;
    if (record->checkInput && wearer && !wearer->IsRocketActive()) return false;
    return slot != AnimationHotSpots::Hair || !master ||
           ConfigData::ShouldUseNormalHair(master->BlockAt(AnimationHotSpots::Hat));
}

void WearableAnimatorBrindle::Tick() {
    if (currentFrameNumber >= EndTick()) {
        isOver = playsOnce;
        currentFrameNumber = playsOnce ? EndTick() - 1 : FirstTick();
    }
    own.sprite = nullptr;
    if (IsShown()) {
        const int index = record->realFramesArray[std::size_t(std::max(currentFrameNumber, 0))];
        const auto& frame = record->framesArray[std::size_t(index)];
        own.sprite = frame.sprite;
        fromItem = record->myPosition - frame.pivot;
        own.HangOn(item, fromItem);
        own.order = item.order + (blockType == MaskLiarsNose ? 4 : 1);
    }
    if (!IsHeld() || !HoldsStill(blockType)) currentFrameNumber++;
}

void WearableAnimatorBrindle::MasterAnimationChanged() {
    if (master) currentMasterAnimation = master->GetCurrentAnimation();
    if (!record || record->wearableAnimationType != WearableAnimationType::SpriteAnimation) return;
    const auto beginAnew = [&] {
        currentFrameNumber = FirstTick();
        animationTime = 0;
    };
    if (IsHeld()) {
        if (playsOnce && currentFrameNumber < EndTick() - 1) return;  // it plays to its end
        if (playsOnce || blockType == MaskOwl) beginAnew();
        if (!HoldsStill(blockType)) own.sprite = nullptr;
        isOver = playsOnce;
        return;
    }
    if (record->checkInput && wearer && !wearer->IsRocketActive()) own.sprite = nullptr;
    if (playsOnce || blockType == HatBabyCloud) beginAnew();
    isOver = false;
}

// Only masks take the colour of their wearer.
void WearableAnimatorBrindle::SetHueSatBright(bool isBySkin, const HueSaturationBrightnessTint& tint) {
    if (slot != AnimationHotSpots::Mask || tint == currentHueSaturationBrightness) return;
    currentHueSaturationBrightness = tint;
    if (ConfigData::ShouldUseSkinColorForPlayerNormalSprite(blockType) != isBySkin) return;
    own.Paint(tint, isBySkin);
}
