// Which pictures are shown for worn items, familiars and enemies.
#include <gtest/gtest.h>

#include "client/view/GenericStorage.h"
#include "engine/scene/Scene.h"
#include "model/config/EnemyTypes.h"
#include "model/player/PlayerEnums.h"

namespace {
const Sprite* Drawn(int number) {
    static std::map<int, Sprite> sprites;
    return &sprites[number];
}
using Animation = AnimationNames;
using EnemyAnimation = AIEnemyAnimationAnimationNames;

class AvatarPictures : public testing::Test {
protected:
    AvatarPictures() : storage(Node::Create("Storage")->AddComponent<GenericStorage>()) {}
    ~AvatarPictures() override { Scenes::EndAll(); }
    GenericStorage* storage;
};
}  // namespace

TEST_F(AvatarPictures, OfWornItemsFollowTheRulesOfTheirSlot) {
    constexpr auto hat = AnimationHotSpots::Hat;
    AnimationStorage::FrameRules rules;
    rules[std::size_t(Animation::Idle)] = {2, 1, -1, 9};
    rules[std::size_t(Animation::Fall)] = {1};
    storage->node->AddComponent<AnimationStorage>()->wearables = {
        {.blockType = BlockType::HatCapRed,
         .animationHotSpots = {{.animationHotSpot = hat,
                                .sprites = {Drawn(0), Drawn(1), Drawn(2)},
                                .femaleSprites = {Drawn(10), nullptr},
                                .alternativeSprite = Drawn(20),
                                .rules = &rules}},
         .slots = {hat, AnimationHotSpots::Hair}}};
    struct Case {
        Gender gender;
        Animation animation;
        int frame;
        bool alternative;
        const Sprite* expected;
    };
    constexpr auto man = Gender::Male, woman = Gender::Female;
    const Case cases[] = {
        {man, Animation::Idle, 0, false, Drawn(2)},      {man, Animation::Idle, 1, false, Drawn(1)},
        {man, Animation::Idle, 2, false, nullptr},       {man, Animation::Idle, 3, false, Drawn(0)},
        {man, Animation::Idle, 7, false, Drawn(0)},      {man, Animation::Idle, -1, false, Drawn(0)},
        {man, Animation::IdleReset, 0, false, Drawn(2)}, {man, Animation::FallParachute, 0, false, Drawn(1)},
        {man, Animation::Wave, 0, false, Drawn(0)},      {woman, Animation::Wave, 0, false, Drawn(10)},
        {woman, Animation::Idle, 1, false, Drawn(1)},    {woman, Animation::Idle, 2, true, Drawn(20)}};
    for (const Case& each : cases)
        EXPECT_EQ(storage->GetAnimationSprite(each.gender, BlockType::HatCapRed, hat, each.animation, each.frame,
                                              each.alternative),
                  each.expected)
            << int(each.animation) << " " << each.frame;
    EXPECT_TRUE(storage->DoesAnimationHotSpotsContainHotSpot(BlockType::HatCapRed, AnimationHotSpots::Hair));
    EXPECT_FALSE(
        storage->GetAnimationSprite(man, BlockType::HatCapRed, AnimationHotSpots::Hair, Animation::Idle, 0, false));
    EXPECT_TRUE(storage->GetAnimationHotSpots(BlockType(99999)).empty());
}

TEST_F(AvatarPictures, OfEnemiesFallBackToTheDefault) {
    constexpr auto bat = AIEnemyType::Bat;
    storage->node->AddComponent<AIEnemyStorage>()->aiEnemies = {
        {.type = bat,
         .sprites = {Drawn(0), Drawn(1), Drawn(2)},
         .pivots = {{1, 1}, {2, 2}, {3, 3}},
         .animations = {{.animation = EnemyAnimation::Walk, .spriteIndex = {1, 2, -1, 7}, .soundType = {-5, 4}}}}};
    const AIEnemyLooks& enemy = storage->GetAIEnemy(bat);
    const Sprite* const walk[] = {Drawn(1), Drawn(2), nullptr, Drawn(0), Drawn(0)};
    const Vector2 pivots[] = {{2, 2}, {3, 3}, {1, 1}, {1, 1}, {1, 1}};
    for (int frame = 0; frame < 5; frame++) {
        EXPECT_EQ(enemy.GetAnimationSprite(EnemyAnimation::Walk, frame), walk[frame]) << frame;
        EXPECT_EQ(enemy.GetAnimationSpritePivot(EnemyAnimation::Walk, frame), pivots[frame]) << frame;
    }
    EXPECT_EQ(enemy.GetAnimationFrameCount(EnemyAnimation::Walk), 4);
    EXPECT_EQ(enemy.GetAnimationSoundType(EnemyAnimation::Walk, 0), 0);
    EXPECT_EQ(enemy.GetAnimationSoundType(EnemyAnimation::Walk, 1), 4);
    EXPECT_TRUE(enemy.DoesHaveAnimation(EnemyAnimation::Walk));
    EXPECT_FALSE(enemy.DoesHaveAnimation(EnemyAnimation::Fly));
    EXPECT_FALSE(enemy.GetAnimation(EnemyAnimation::Fly).loop);
    EXPECT_FALSE(storage->GetAIEnemy(AIEnemyType::None).GetAnimationSprite(EnemyAnimation::Walk, 0));
}
