// The pictures of every kind of block, as the artists supply them. They are found by their names:
//
//     blocks/SoilBlock          the still picture of a block, water, background or wiring piece
//     blocks/SoilBlock@1        its second frame; then @2, @3 and so on
//     blocks/SoilBlock.other    its second state: an open chest, a lit lamp, an animal to milk (other@1 ...)
//     blocks/SoilBlock.top      its look under open sky (top@1 ...)
//     blocks/SoilBlock.effect   drawn over it and animated with it (effect@1 ...)
//     blocks/SoilBlock.light    its glow
//     blocks/Chicken.play1      what an animal does now and then; also play2 (play1@1 ...)
//     blocks/SoilBlock.left     placed facing left; also up, right, down, center (left@1 ..., left.other, left.effect)
//     icons/SoilBlock           in menus, if the still picture isn't suitable; also icons/SoilBlock.left
//
// A picture's pivot is at the tile's lower left corner; a glow is centred on the tile.
#pragma once
#include <array>
#include <optional>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/scene/Component.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

using SpriteList = std::vector<const Sprite*>;  // a null among them shows nothing

// A picture that covers a surface and may flow over it. All tiles of one kind share one.
struct Material {
    const Sprite* texture = nullptr;
    Vector2 offset;  // of the texture, in fractions of its size
};

struct PlacedSprite {
    const Sprite* sprite = nullptr;
    Vector2 offset;
};

// A shadow falls on four tiles: its own, the right one, the one below, and the one to the right of that.
enum class ShadowPiece { Center, Right, Bottom, Corner };
using ShadowPieces = std::array<PlacedSprite, 4>;

struct AnimalAnimationArray {
    SpriteList sprites;
    float animationSpeed = 6;                        // frames a second
    int loopCount = 2;                               // repetitions of a play
    float cooldownToChange = 4, cooldownMinMax = 2;  // seconds of idling, give or take
};
struct AnimalAnimations {
    AnimalAnimationArray animalAnimationIdle, animalAnimationFull;
    std::array<AnimalAnimationArray, 2> animalAnimationsArray;  // the plays
};

class SpriteStorage : public Component {
public:
    using AnimalAnimationArray = ::AnimalAnimationArray;
    using AnimalAnimations = ::AnimalAnimations;
    struct ShadowsArray {  // of one frame
        ShadowPieces pieces, anotherState;
    };
    struct DirectionSpritesArray {
        BlockDirection direction = BlockDirection::None;
        const Sprite* uiSprite = nullptr;
        SpriteList sprites, effectSprites, anotherStateSprites;
        Vector2 spritesOffset, effectOffset, lightOffset;
        std::vector<ShadowsArray> shadows;
    };
    struct BlockSpriteArray {
        BlockType blockType = BlockType::None;
        const Sprite* uiSprite = nullptr;
        SpriteList sprites, anotherStateSprites, alternativeSprites, effectSprites;
        bool shouldRotateEffectByDirection = false;
        Vector2 blockSpriteOffset, effectOffset, lightOffset;
        const Sprite* lightSprite = nullptr;
        float lightScaleFactor = 1;
        bool useGenericShadow = false;  // of a whole tile; otherwise of the picture's own shape
        std::vector<ShadowsArray> shadows;
        std::vector<DirectionSpritesArray> directionSprites;
        std::optional<AnimalAnimations> animalAnimations;
    };
    std::vector<BlockSpriteArray> blockSprites;

    void FillFromPictures();
};
