// The pictures and animations of familiars and enemies.
#pragma once
#include "client/view/SpriteStorage.h"
#include "model/config/AvatarTypes.h"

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
    std::vector<int> soundType;    // the sound of a frame; enemies only
};
template <class Type, class Animation>
struct Creature {
    using Clip = CreatureAnimation<Animation>;
    Type type{};
    const Sprite* uiSprite = nullptr;
    SpriteList sprites;
    std::vector<Vector2> pivots;
    Vector2 offset;  // of the body
    int defaultSpriteIndex = 0, defaultEyeLidsSpriteIndex = 0;
    const Sprite* eyeLidsSprite = nullptr;
    std::vector<Vector2> eyeLidsPivots;
    std::vector<CreatureAnimation<Animation>> animations;

    // A missing animation is over at once. Of several with the same name, the last one counts.
    const CreatureAnimation<Animation>& GetAnimation(Animation animation) const {
        static const CreatureAnimation<Animation> missing{.loop = false};
        const auto found = std::find_if(animations.rbegin(), animations.rend(),
                                        [&](const auto& each) { return each.animation == animation; });
        return found == animations.rend() ? missing : *found;
    }
    bool DoesHaveAnimation(Animation animation) const { return GetAnimation(animation).animation == animation; }

    // Frames without a picture of their own show the default one; hidden frames still have its pivot.
    const Sprite* GetAnimationSprite(Animation animation, int frame) const {
        const int index = PictureOf(animation, frame);
        return index == hidden ? nullptr : At(sprites, index, At(sprites, defaultSpriteIndex));
    }
    Vector2 GetAnimationSpritePivot(Animation animation, int frame) const {
        return At(pivots, PictureOf(animation, frame), At(pivots, defaultSpriteIndex));
    }
    Vector2 GetAnimationSpriteEyeLidsPivot(Animation animation, int frame) const {
        return At(eyeLidsPivots, PictureOf(animation, frame), At(eyeLidsPivots, defaultEyeLidsSpriteIndex));
    }

    int GetAnimationFrameCount(Animation animation) const { return int(GetAnimation(animation).spriteIndex.size()); }
    int GetAnimationFrameCount(Animation animation, int frame) const {  // for how many periods it is held
        return std::max(At(GetAnimation(animation).frameCount, frame), 0);
    }
    int GetAnimationSoundType(Animation animation, int frame) const {
        return std::max(At(GetAnimation(animation).soundType, frame), 0);
    }

    static constexpr int hidden = -1, unnamed = -2;
    int PictureOf(Animation animation, int frame) const {
        return At(GetAnimation(animation).spriteIndex, frame, unnamed);
    }
    template <class T>
    static T At(const std::vector<T>& list, int index, std::type_identity_t<T> otherwise = {}) {
        return index >= 0 && std::size_t(index) < list.size() ? list[std::size_t(index)] : otherwise;
    }
};
using FamiliarLooks = Creature<FamiliarType, FamiliarAnimationNames>;
using AIEnemyLooks = Creature<AIEnemyType, AIEnemyAnimationAnimationNames>;

class FamiliarStorage : public Component {
public:
    std::vector<FamiliarLooks> familiars;
    void FillFromPictures();
};
class AIEnemyStorage : public Component {
public:
    std::vector<AIEnemyLooks> aiEnemies;
    void FillFromPictures();
};
