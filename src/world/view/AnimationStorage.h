// The pictures of everything that an avatar can wear, for each of its slots and animations.
#pragma once
#include "config/AvatarTypes.h"
#include "world/view/SpriteStorage.h"

class AnimationStorage : public Component {
public:
    struct AnimationsArray {
        AnimationNames animation = AnimationNames::None;
        std::vector<int> spriteIndex;  // into `sprites`, one for each frame; -1 shows nothing
    };
    struct AnimationHotSpotArray {
        AnimationHotSpots animationHotSpot = AnimationHotSpots::None;
        int defaultSpriteIndex = 0, defaultAlternativeSpriteIndex = 0;
        std::vector<AnimationsArray> animations;
    };
    struct WearableArray {
        BlockType blockType = BlockType::None;
        const Sprite* uiSprite = nullptr;
        SpriteList sprites, femaleSprites;  // a null female picture: the male one serves
        std::vector<Vector2> pivots, femalePivots;
        std::vector<AnimationHotSpotArray> animationHotSpots;
    };
    std::vector<WearableArray> wearables;
};
