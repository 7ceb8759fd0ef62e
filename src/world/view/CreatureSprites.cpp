// What familiars and enemies show, frame by frame.
#include "config/EnemyTypes.h"
#include "world/view/GenericStorage.h"

namespace {
// The sign is tested before the cast, because a negative int turned into std::size_t becomes a
// huge number. In a list of three, 2 gives the last element, while 3 and -1 give `otherwise`.
template <class Number>
Number ElementOf(const std::vector<Number>& list, int index, Number otherwise) {
    return index >= 0 && std::size_t(index) < list.size() ? list[std::size_t(index)] : otherwise;
}

// Which of `count` pictures a frame shows; -1 for none. Frames without a rule show the default.
template <class Type, class Animation>
int PictureIndex(const Creature<Type, Animation>& creature, Animation animation, int frame, std::size_t count,
                 int usual) {
    const CreatureAnimation<Animation>* rules = creature.Find(animation);
    // -2 means that no rule speaks about this frame, because the animation has no rules or its
    // list is shorter. It has to differ from -1, which a rule uses to hide a frame on purpose.
    const int index = rules ? ElementOf(rules->spriteIndex, frame, -2) : -2;
    // With one picture and spriteIndex {0, -1, 0, -1}, frame 0 gives 0 and frame 1 gives -1. Frame
    // 4 is past the list, so it becomes -2 and falls through to the default, as does an index
    // beyond `count`.
    if (index == -1 || (index >= 0 && std::size_t(index) < count)) return index;
    return usual >= 0 && std::size_t(usual) < count ? usual : -1;
}

template <class Type, class Animation>
const Sprite* SpriteOf(const Creature<Type, Animation>* creature, Animation animation, int frame) {
    if (!creature) return nullptr;
    const int usual = creature->defaultSpriteIndex;
    // A -1 from PictureIndex becomes nullptr here. Number is named outright because nullptr has a
    // type of its own, which would contradict the one deduced from the list.
    return ElementOf<const Sprite*>(
        creature->sprites, PictureIndex(*creature, animation, frame, creature->sprites.size(), usual), nullptr);
}

// Hidden frames still have the place of the default.
template <class Type, class Animation>
Vector2 PivotOf(const Creature<Type, Animation>* creature, Animation animation, int frame,
                const std::vector<Vector2>& pivots, int usual) {
    // The creature must not be null; the callers test that. The count is that of the pivots, so a
    // picture index without a pivot falls back to the default's pivot.
    const int index = PictureIndex(*creature, animation, frame, pivots.size(), usual);
    return ElementOf(pivots, index == -1 ? usual : index, Vector2{});
}

// One lookup for the int lists of an animation: the caller names the list by a pointer to member.
// A missing creature, animation or entry gives 0, and negative entries are raised to 0.
template <class Type, class Animation>
int NumberOf(const Creature<Type, Animation>* creature, Animation animation, int frame,
             std::vector<int> CreatureAnimation<Animation>::*list) {
    const CreatureAnimation<Animation>* rules = creature ? creature->Find(animation) : nullptr;
    return rules ? std::max(ElementOf(rules->*list, frame, 0), 0) : 0;
}

// Returns a reference in every case, hence the static empty rules, which outlive the call.
// Otherwise the reference points into the creature's own animations, so it holds only until that
// list is changed.
template <class Type, class Animation>
const CreatureAnimation<Animation>& RulesOf(const Creature<Type, Animation>* creature, Animation animation) {
    static const CreatureAnimation<Animation> usual;
    const CreatureAnimation<Animation>* rules = creature ? creature->Find(animation) : nullptr;
    return rules ? *rules : usual;
}
}  // namespace

// --- Familiars

const Sprite* GenericStorage::GetFamiliarAnimationSprite(FamiliarType type, FamiliarAnimationNames animation,
                                                         int frame) {
    return SpriteOf(FindCreature(type), animation, frame);
}
Vector2 GenericStorage::GetFamiliarAnimationSpritePivot(FamiliarType type, FamiliarAnimationNames animation,
                                                        int frame) {
    const auto* it = FindCreature(type);
    return it ? PivotOf(it, animation, frame, it->pivots, it->defaultSpriteIndex) : Vector2{};
}
// The frame's picture index also picks the pivot of the eyelids, so eyeLidsPivots runs parallel to
// the pictures, with a default index of its own.
Vector2 GenericStorage::GetFamiliarAnimationSpriteEyeLidsPivot(FamiliarType type, FamiliarAnimationNames animation,
                                                               int frame) {
    const auto* it = FindCreature(type);
    return it ? PivotOf(it, animation, frame, it->eyeLidsPivots, it->defaultEyeLidsSpriteIndex) : Vector2{};
}
const Sprite* GenericStorage::GetFamiliarAnimationEyeLidsSprite(FamiliarType type) {
    const auto* it = FindCreature(type);
    return it ? it->eyeLidsSprite : nullptr;
}
Vector2 GenericStorage::GetFamiliarAnimationOffset(FamiliarType type) {
    const auto* it = FindCreature(type);
    return it ? it->offset : Vector2{};
}
// Counts the frames of the whole animation: 0 when it has no rules, since the shared empty ones
// have no spriteIndex.
int GenericStorage::GetFamiliarAnimationFrameCount(FamiliarType type, FamiliarAnimationNames animation) {
    return int(GetFamiliarAnimation(type, animation).spriteIndex.size());
}
int GenericStorage::GetFamiliarAnimationFrameCount(FamiliarType type, FamiliarAnimationNames animation, int frame) {
    return NumberOf(FindCreature(type), animation, frame, &CreatureAnimation<FamiliarAnimationNames>::frameCount);
}
const CreatureAnimation<FamiliarAnimationNames>& GenericStorage::GetFamiliarAnimation(
    FamiliarType type, FamiliarAnimationNames animation) {
    return RulesOf(FindCreature(type), animation);
}

// --- Enemies

using EnemyAnimation = AIEnemyAnimationAnimationNames;

// Falls back to frame 0 of the animation whose value is 0, which in turn falls back to the default
// picture if no rule covers it. An unknown type gives null.
const Sprite* GenericStorage::GetAIEnemyUISprite(AIEnemyType type) {
    const auto* it = FindCreature(type);
    return it && it->uiSprite ? it->uiSprite : GetAIEnemyAnimationSprite(type, EnemyAnimation{}, 0);
}
const Sprite* GenericStorage::GetAIEnemyAnimationSprite(AIEnemyType type, EnemyAnimation animation, int frame) {
    return SpriteOf(FindCreature(type), animation, frame);
}
Vector2 GenericStorage::GetAIEnemyAnimationSpritePivot(AIEnemyType type, EnemyAnimation animation, int frame) {
    const auto* it = FindCreature(type);
    return it ? PivotOf(it, animation, frame, it->pivots, it->defaultSpriteIndex) : Vector2{};
}
Vector2 GenericStorage::GetAIEnemyAnimationSpriteEyeLidsPivot(AIEnemyType type, EnemyAnimation animation, int frame) {
    const auto* it = FindCreature(type);
    return it ? PivotOf(it, animation, frame, it->eyeLidsPivots, it->defaultEyeLidsSpriteIndex) : Vector2{};
}
const Sprite* GenericStorage::GetAIEnemyAnimationEyeLidsSprite(AIEnemyType type) {
    const auto* it = FindCreature(type);
    return it ? it->eyeLidsSprite : nullptr;
}
Vector2 GenericStorage::GetAIEnemyAnimationOffset(AIEnemyType type) {
    const auto* it = FindCreature(type);
    return it ? it->offset : Vector2{};
}
int GenericStorage::GetAIEnemyAnimationFrameCount(AIEnemyType type, EnemyAnimation animation) {
    return int(GetAIEnemyAnimation(type, animation).spriteIndex.size());
}
int GenericStorage::GetAIEnemyAnimationFrameCount(AIEnemyType type, EnemyAnimation animation, int frame) {
    return NumberOf(FindCreature(type), animation, frame, &CreatureAnimation<EnemyAnimation>::frameCount);
}
// 0 stands for a frame without an entry as well as for an entry of 0 or less.
int GenericStorage::GetAIEnemyAnimationSoundType(AIEnemyType type, EnemyAnimation animation, int frame) {
    return NumberOf(FindCreature(type), animation, frame, &CreatureAnimation<EnemyAnimation>::soundType);
}
const CreatureAnimation<EnemyAnimation>& GenericStorage::GetAIEnemyAnimation(AIEnemyType type,
                                                                             EnemyAnimation animation) {
    return RulesOf(FindCreature(type), animation);
}
bool GenericStorage::DoesAIEnemyHaveAnimation(AIEnemyType type, EnemyAnimation animation) {
    const auto* it = FindCreature(type);
    return it && it->Find(animation);
}
