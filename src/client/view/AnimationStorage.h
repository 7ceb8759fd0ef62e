// The pictures of everything that an avatar can wear, for each of its slots. They are found by their names:
//
//     avatar/HatCapRed.Hat            what the item shows in a slot
//     avatar/PantsJeansRed.Pants@1    its second picture: a step, an open mouth; then @2, @3 and so on
//     avatar/ShirtTBlack.Shirt.women  a woman's (then women@1 ...); the second one of items with two pieces
//     avatar/HairAfroPink.Hair.flat   under a hat
//
// client/looks/AvatarParts.h says which of them a slot shows in each frame of an animation.
#pragma once
#include "client/view/SpriteStorage.h"
#include "model/config/AvatarTypes.h"

class AnimationStorage : public Component {
public:
    // For each animation, the picture of each frame; -1 shows nothing, and without a list it is always the default.
    using FrameRules = std::array<std::vector<int>, std::size_t(AnimationNames::END_OF_THE_ENUM)>;
    struct AnimationHotSpotArray {
        AnimationHotSpots animationHotSpot = AnimationHotSpots::None;
        SpriteList sprites, femaleSprites;  // if a female picture is null or missing, the male one is used
        const Sprite* alternativeSprite = nullptr;
        const FrameRules* rules = nullptr;  // shared by all items for the slot
        int defaultSpriteIndex = 0;
    };
    struct WearableArray {
        BlockType blockType = BlockType::None;
        const Sprite* uiSprite = nullptr;
        std::vector<AnimationHotSpotArray> animationHotSpots;
        std::vector<AnimationHotSpots> slots;  // all that it occupies, even where it shows nothing
        const AnimationHotSpotArray* Find(AnimationHotSpots slot) const;
    };
    std::vector<WearableArray> wearables;

    void FillFromPictures();
};
