// What some worn items do beyond showing a picture: they move or glow, show the rocket's fuel, have eyelids of their
// own, or raise the labels over the head. Read from assets/looks/worn.txt, which begins with a description of its
// format.
#pragma once
#include <vector>

#include "base/Ref.h"
#include "base/Vectors.h"
#include "model/config/AvatarTypes.h"
#include "model/world/BlockType.h"

struct Sprite;
enum class Gender : std::int32_t;

enum class WearableAnimationType : std::int32_t { SpriteAnimation, Noise, FadeInOut };

class WearableAnimationStorage : public Object {
public:
    struct FramesArray {
        const Sprite* sprite = nullptr;
        Vector2 pivot;
        int frameCount = 1;  // ticks
    };
    // How one item moves in one slot.
    struct HotSpotsArray {
        AnimationHotSpots animationHotSpot = AnimationHotSpots::None;
        WearableAnimationType wearableAnimationType = WearableAnimationType::SpriteAnimation;
        float minAlpha = 0, maxAlpha = 1;
        float fadeSpeed = 1;  // fades a second
        std::vector<AnimationNames> doNotPlayWhenAnimationIsPlaying;
        bool checkInput = false;  // only while the avatar's rocket burns
        int frameRate = 10;
        Vector2 myPosition;
        std::vector<FramesArray> framesArray;
        std::vector<int> realFramesArray;  // the frame of each tick
        float TimeToStayInOneFrame() const;
    };
    struct AnimationsArray {
        BlockType blockType = BlockType::None;
        std::vector<HotSpotsArray> hotSpotsArray;
        const HotSpotsArray* Find(AnimationHotSpots slot) const;
    };
    struct MeterHotSpotsArray {
        AnimationHotSpots animationHotSpot = AnimationHotSpots::None;
        std::vector<AnimationNames> doNotShowWhenAnimationIsPlaying;
        Vector2 myPosition;
        std::vector<const Sprite*> sprites;  // from empty to full
    };
    struct MeterArray {
        BlockType blockType = BlockType::None;
        std::vector<MeterHotSpotsArray> meterHotSpotsArray;
        const MeterHotSpotsArray* Find(AnimationHotSpots slot) const;
    };
    struct EyeLids {
        BlockType blockType = BlockType::None;
        const Sprite *maleSprite = nullptr, *femaleSprite = nullptr;
        Vector2 localPosition;
    };

    // The flash of a weapon, with a glow.
    struct Effect {
        BlockType blockType = BlockType::None;
        int frameRate = 10;
        bool loop = false;
        Vector2 myPosition, glowLocalPosition;
        const Sprite* glowSprite = nullptr;
        struct Frame {
            const Sprite* sprite = nullptr;
            float glowAlpha = 1;
        };
        std::vector<Frame> frames;  // one per tick
    };

    static WearableAnimationStorage& Get();  // reads the game's own file at the first call
    void Read(const std::string& text, const std::string& name);

    // These return null or false for items that aren't listed.
    const AnimationsArray* GetAnimationArray(BlockType blockType) const;
    bool ContainsBlockTypeAnimation(BlockType blockType, AnimationHotSpots slot) const;
    const MeterArray* GetMeterArray(BlockType blockType) const;
    bool ContainsBlockTypeMeter(BlockType blockType, AnimationHotSpots slot) const;

    const Effect* GetEffect(BlockType weapon) const;

    // The default ones if the item has none of its own.
    bool ContainsSpecialEyeLids(BlockType blockType) const;
    const Sprite* GetEyeLidsSprite(BlockType blockType, Gender gender) const;
    Vector2 GetEyeLidsLocalPosition(BlockType blockType) const;

    // How much higher the labels over the head are with these shoes.
    Vector2 GetPlayerUIWrapperOffsetFromOriginal(BlockType shoes) const;

private:
    friend class WornItemsReader;
    std::vector<AnimationsArray> animationsArray;
    std::vector<MeterArray> metersArray;
    std::vector<Effect> effects;
    std::vector<EyeLids> eyeLidsBlockArray;
    EyeLids defaultEyeLids;
    std::vector<std::pair<BlockType, Vector2>> playerUIWrapperOffsetArray;
};
