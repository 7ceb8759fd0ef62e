/*
 * Builds the creature lists from the names of the pictures alone. Familiars are reached through
 * the block types and get one picture with three fixed animations; enemies are put together from
 * the pictures in their folder whose names can be read. Both functions append to their list
 * without clearing it, so a second call would add the creatures again. The lists keep pointers to
 * the sprites, which must therefore outlive them.
 */
#include "world/view/CreatureStorage.h"

#include <map>

#include "base/EnumNames.h"
#include "base/Numbers.h"
#include "config/EnemyTypes.h"
#include "config/rules/Puzzles.h"
#include "engine/scene/Node.h"

namespace {
Vector2 MiddleOf(const Sprite& sprite) { return sprite.SizeInUnits() / 2; }
}  // namespace

// A familiar looks as it does among the items, and floats around its middle.
void FamiliarStorage::FillFromPictures() {
    using enum FamiliarAnimationNames;
    for (int i = 1; i < blockTypeCount; i++) {
        const FamiliarType type = ConfigData::GetFamiliarTypeFromBlockType(BlockType(i));
        const Sprite* sprite =
            type == FamiliarType::None ? nullptr : Sprites::Find("blocks/" + std::string(NameOf(BlockType(i))));
        if (!sprite) continue;
        FamiliarLooks familiar{.type = type, .uiSprite = sprite, .sprites = {sprite}, .pivots = {MiddleOf(*sprite)}};
        // All three animations use the one picture, index 0. Eight frames at 8 a second hold
        // Expression for one second before Idle follows; Dying blinks by hiding every other frame.
        familiar.animations = {{.animation = Idle, .frameRate = 4, .spriteIndex = {0}, .frameCount = {1}},
                               {.animation = Expression,
                                .nextAnimation = Idle,
                                .loop = false,
                                .playToEnd = true,
                                .frameRate = 8,
                                .spriteIndex = {0, 0, 0, 0, 0, 0, 0, 0},
                                .frameCount = {1, 1, 1, 1, 1, 1, 1, 1}},
                               {.animation = Dying,
                                .loop = false,
                                .playToEnd = true,
                                .frameRate = 8,
                                .spriteIndex = {0, -1, 0, -1},
                                .frameCount = {1, 1, 1, 1}}};
        familiars.push_back(std::move(familiar));
    }
}

// "enemies/Bat.Fly@1" is the second frame of an animation, "enemies/Bat" what stands for all that have no pictures.
void AIEnemyStorage::FillFromPictures() {
    using Animation = AIEnemyAnimationAnimationNames;
    // Gathers an enemy's pictures whatever order they come in; the list is then filled in the
    // order of the type values.
    std::map<AIEnemyType, AIEnemyLooks> found;
    constexpr std::string_view folder = "enemies/";
    Sprites::ForEach(folder, [&](const Sprite& sprite) {
        const std::string_view name = std::string_view(sprite.name).substr(folder.size());
        // In "Bat.Fly@1" dot is 3 and at is 7, which gives Bat, Fly and 1. In "Bat" both are 3,
        // its length, and equal values mean that no animation is named.
        const std::size_t at = std::min(name.find('@'), name.size()), dot = std::min(name.find('.'), at);
        const auto type = Named<AIEnemyType>(name.substr(0, dot));
        if (!type) return;
        auto& enemy = found[*type];
        enemy.type = *type;
        const int index = int(enemy.sprites.size());
        enemy.sprites.push_back(&sprite);
        enemy.pivots.push_back(MiddleOf(sprite));
        if (dot == at) {
            enemy.uiSprite = &sprite;
            enemy.defaultSpriteIndex = index;
            return;
        }
        const auto animation = Named<Animation>(name.substr(dot + 1, at - dot - 1));
        if (!animation) return;
        auto known = std::find_if(enemy.animations.begin(), enemy.animations.end(),
                                  [&](const auto& each) { return each.animation == *animation; });
        if (known == enemy.animations.end()) {
            enemy.animations.push_back({.animation = *animation, .frameRate = 8});
            // push_back may have moved the elements, so the iterator is taken afresh.
            known = enemy.animations.end() - 1;
        }
        // Without an '@', at + 1 would lie past the end and substr would throw, hence the min. The
        // clamp keeps an animation to 100 frames.
        const auto frame =
            std::size_t(std::clamp(ParseInt32(name.substr(std::min(at + 1, name.size()))).value_or(0), 0, 99));
        // Frame 2 arriving first gives {-1, -1, index}: gaps stay hidden until their pictures
        // come.
        if (known->spriteIndex.size() <= frame) known->spriteIndex.resize(frame + 1, -1);
        known->spriteIndex[frame] = index;
        known->frameCount.assign(known->spriteIndex.size(), 1);
    });
    for (auto& [type, enemy] : found) aiEnemies.push_back(std::move(enemy));
}
