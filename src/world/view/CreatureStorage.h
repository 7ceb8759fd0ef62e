// The pictures and animations of familiars and enemies.
#pragma once
#include "config/AvatarTypes.h"
#include "world/view/SpriteStorage.h"

enum class FamiliarType : std::int32_t;
enum class AIEnemyType : std::int32_t;
enum class AIEnemyAnimationAnimationNames : std::int32_t;

template <class Animation>
struct CreatureAnimation {
    Animation animation{}, nextAnimation{};
    bool loop = true, playToEnd = false, useEyeLidsBlink = false;
    int maxLoopCount = 0;
    int frameRate = 0;             // frames a second
    std::vector<int> spriteIndex;  // into the creature's pictures, one for each frame; -1 shows nothing
    std::vector<int> frameCount;   // for how many periods a frame is held
    std::vector<int> soundType;    // what a frame sounds like: enemies only
};
template <class Type, class Animation>
struct Creature {
    Type type{};
    const Sprite* uiSprite = nullptr;
    SpriteList sprites;
    std::vector<Vector2> pivots;
    Vector2 offset;  // of the body
    int defaultSpriteIndex = 0, defaultEyeLidsSpriteIndex = 0;
    const Sprite* eyeLidsSprite = nullptr;
    std::vector<Vector2> eyeLidsPivots;
    std::vector<CreatureAnimation<Animation>> animations;

    const CreatureAnimation<Animation>* Find(Animation animation) const {  // the last one of that name
        const CreatureAnimation<Animation>* found = nullptr;
        for (const auto& each : animations)
            if (each.animation == animation) found = &each;
        return found;
    }
};

class FamiliarStorage : public Component {
public:
    std::vector<Creature<FamiliarType, FamiliarAnimationNames>> familiars;
    void FillFromPictures();
};
class AIEnemyStorage : public Component {
public:
    std::vector<Creature<AIEnemyType, AIEnemyAnimationAnimationNames>> aiEnemies;
    void FillFromPictures();
};
