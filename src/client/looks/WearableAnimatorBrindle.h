// Animates one worn item: with pictures of its own over it, a flicker, or a slow fade in and out. It follows the
// animation of the part that wears it.
#pragma once
#include "client/looks/AnimatorBrindle.h"
#include "client/looks/WearableAnimationStorage.h"
#include "model/config/Tint.h"

class WearableAnimatorBrindle {
public:
    // `item` is the slot's own picture.
    WearableAnimatorBrindle(AnimatorBrindle& master, PartSprite& item, Player* wearer);
    ~WearableAnimatorBrindle();
    WearableAnimatorBrindle(const WearableAnimatorBrindle&) = delete;

    void Play(BlockType blockType, AnimationHotSpots slot);
    void Stop();
    void Pause() { isPlaying = false; }
    void UnPause() { isPlaying = wasPlaying; }
    bool IsPlaying() const { return isPlaying; }
    void MasterAnimationChanged();
    void Update();

    void SetHueSatBright(bool isBySkin, const HueSaturationBrightnessTint& tint);
    const PartSprite& Picture() const { return own; }

private:
    using Record = WearableAnimationStorage::HotSpotsArray;
    void Tick();
    bool IsHeld() const;  // the master plays something during which the item doesn't
    bool IsShown() const;
    int FirstTick() const;
    int EndTick() const;
    void FadeItem();

    Ref<AnimatorBrindle> master;
    PartSprite& item;
    Ref<Player> wearer;
    PartSprite own;
    Vector2 fromItem;  // where its own picture is

    BlockType blockType = BlockType::None;
    AnimationHotSpots slot = AnimationHotSpots::None;
    const Record* record = nullptr;
    bool isPlaying = false, wasPlaying = false;
    bool playsOnce = false, isOver = false;  // some play once after each movement of the body, then stand still
    int currentFrameNumber = 0;
    float animationTime = 0, phase = 1, noiseXValue = 0;
    AnimationNames currentMasterAnimation = AnimationNames::None;
    HueSaturationBrightnessTint currentHueSaturationBrightness = HueSaturationBrightnessTint::Unset();
};
