#include "client/view/CreatureStorage.h"

#include <map>

#include "base/EnumNames.h"
#include "base/Files.h"
#include "base/Numbers.h"
#include "client/audio/SoundType.h"
#include "client/looks/Lines.h"
#include "client/looks/Series.h"
#include "engine/draw/OptionalSprite.h"
#include "engine/scene/Node.h"
#include "model/config/EnemyTypes.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Puzzles.h"

namespace {
Vector2 MiddleOf(const Sprite& sprite) { return sprite.SizeInUnits() / 2; }

template <class E>
E Read(const std::string& name) {
    if (const auto value = Named<E>(name)) return *value;
    throw std::runtime_error("unknown name \"" + name + "\"");
}

// A line of assets/looks/enemies.txt, which explains the words.
void ReadClip(AIEnemyLooks::Clip& clip, const std::vector<std::string>& words) {
    std::size_t next = 1;
    const auto take = [&]() -> const std::string& {
        if (next >= words.size()) throw std::runtime_error("a word is missing");
        return words[next++];
    };
    const auto number = [&] {
        const auto read = ParseInt32(take());
        if (!read || *read < 0) throw std::runtime_error("\"" + words[next - 1] + "\" is not a number");
        return *read;
    };
    clip.frameRate = number();
    clip.loop = true;  // replaces everything from an earlier line
    clip.playToEnd = false;
    clip.nextAnimation = {};
    std::ranges::fill(clip.soundType, 0);
    while (next < words.size()) {
        const std::string& word = take();
        if (word == "once") {
            clip.loop = false;
        } else if (word == "whole") {
            clip.playToEnd = true;
        } else if (word == "then") {
            clip.nextAnimation = Read<AIEnemyAnimationAnimationNames>(take());
        } else if (word == "sound") {
            const auto sound = Read<SoundType>(take());
            do clip.soundType.at(std::size_t(number())) = int(sound);
            while (next < words.size() && std::isdigit(words[next][0]));
        } else {
            throw std::runtime_error("unknown word \"" + word + "\"");
        }
    }
}
}  // namespace

// "blocks/FamiliarBee1A", with "@1" and so on, is the idle animation; ".shut" is the same with closed eyes.
void FamiliarStorage::FillFromPictures() {
    using enum FamiliarAnimationNames;
    for (int i = 1; i < int(BlockType::END_OF_THE_ENUM); i++) {
        if (!ConfigData::IsBlockFamiliar(BlockType(i))) continue;
        const std::string name = "blocks/" + std::string(NameOf(BlockType(i)));
        const SpriteList open = FindSeries(name);
        if (open.empty()) continue;
        const bool hasEyes = Sprites::FindOptional(name + ".shut") != nullptr;
        const SpriteList shut = hasEyes ? FindSeries(name + ".shut") : SpriteList();
        FamiliarLooks familiar{.type = ConfigData::GetFamiliarTypeFromBlockType(BlockType(i)),
                               .uiSprite = open[0],
                               .eyeLidsSprite = shut.empty() ? nullptr : shut[0]};
        std::vector<int> idle, leaps;
        const auto add = [&](const Sprite* sprite, float height) {
            familiar.sprites.push_back(sprite);
            familiar.pivots.push_back(MiddleOf(*sprite) - Vector2{0, height});
            familiar.eyeLidsPivots.push_back(familiar.pivots.back());
            return int(familiar.sprites.size()) - 1;
        };
        for (const Sprite* each : open) idle.push_back(add(each, 0));
        // It leaps for joy, with its eyes closed.
        const SpriteList& joy = shut.empty() ? open : shut;
        constexpr float heights[] = {0, 0.04f, 0.07f, 0.08f, 0.07f, 0.04f};
        for (std::size_t j = 0; j < std::size(heights); j++) leaps.push_back(add(joy[j % joy.size()], heights[j]));
        std::vector<int> thrice;
        for (int j = 0; j < 3; j++) thrice.insert(thrice.end(), leaps.begin(), leaps.end());
        familiar.animations = {
            {.animation = Idle, .useEyeLidsBlink = true, .frameRate = 6, .spriteIndex = idle},
            {.animation = Expression,
             .nextAnimation = Idle,
             .loop = false,
             .playToEnd = true,
             .frameRate = 12,
             .spriteIndex = thrice},
            {.animation = Dying, .loop = false, .playToEnd = true, .frameRate = 8, .spriteIndex = {0, -1, 0, -1}}};
        for (auto& animation : familiar.animations) animation.frameCount.assign(animation.spriteIndex.size(), 1);
        familiars.push_back(std::move(familiar));
    }
}

// "enemies/Bat.Fly@1" is the second frame of an animation; "enemies/Bat", with "@1" and so on, is the idle one.
void AIEnemyStorage::FillFromPictures() {
    using Animation = AIEnemyAnimationAnimationNames;
    std::map<AIEnemyType, AIEnemyLooks> found;
    constexpr std::string_view folder = "enemies/";
    Sprites::ForEach(folder, [&](const Sprite& sprite) {
        const std::string_view name = std::string_view(sprite.name).substr(folder.size());
        const std::size_t at = std::min(name.find('@'), name.size()), dot = std::min(name.find('.'), at);
        const auto type = Named<AIEnemyType>(name.substr(0, dot));
        const auto animation = dot == at ? Animation::Idle : Named<Animation>(name.substr(dot + 1, at - dot - 1));
        if (!type || !animation) return;
        auto& enemy = found[*type];
        enemy.type = *type;
        const int index = int(enemy.sprites.size());
        enemy.sprites.push_back(&sprite);
        enemy.pivots.push_back((sprite.pivot == Vector2{} ? sprite.size / 2 : sprite.pivot) / sprite.pixelsPerUnit);
        if (at == name.size() && dot == at) {
            enemy.uiSprite = &sprite;
            enemy.defaultSpriteIndex = index;
        }
        auto known = std::ranges::find(enemy.animations, *animation, &AIEnemyLooks::Clip::animation);
        if (known == enemy.animations.end()) known = enemy.animations.insert(known, {.animation = *animation});
        const auto frame =
            std::size_t(std::clamp(ParseInt32(name.substr(std::min(at + 1, name.size()))).value_or(0), 0, 99));
        if (known->spriteIndex.size() <= frame) known->spriteIndex.resize(frame + 1, -1);
        known->spriteIndex[frame] = index;
        known->frameCount.assign(known->spriteIndex.size(), 1);
        known->soundType.resize(known->spriteIndex.size());
    });
    ReadLines(ReadTextFile(AssetPath("looks/enemies.txt")).value_or(""), "enemies.txt",
              [&](std::string_view line, bool) {
                  const std::vector<std::string> words = WordsOf(line);
                  const std::size_t dot = words[0].find('.');
                  const bool isForAll = dot == std::string::npos;
                  const auto animation = Named<Animation>(words[0].substr(isForAll ? 0 : dot + 1));
                  const auto type = isForAll ? std::nullopt : Named<AIEnemyType>(words[0].substr(0, dot));
                  if (!animation || (!isForAll && !found.contains(type.value_or(AIEnemyType::None))))
                      throw std::runtime_error("no enemy has the animation " + words[0]);
                  for (auto& [each, enemy] : found)
                      for (auto& clip : enemy.animations)
                          if (clip.animation == *animation && (isForAll || each == *type)) ReadClip(clip, words);
              });
    for (auto& [type, enemy] : found) aiEnemies.push_back(std::move(enemy));
}
