#include "client/view/SpriteStorage.h"

#include "base/Numbers.h"
#include "base/Text.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/world/PositionConversions.h"

namespace {
constexpr std::pair<std::string_view, BlockDirection> directions[] = {{"center", BlockDirection::Center},
                                                                      {"up", BlockDirection::Up},
                                                                      {"right", BlockDirection::Right},
                                                                      {"down", BlockDirection::Down},
                                                                      {"left", BlockDirection::Left}};

void SetFrame(SpriteList& list, int frame, const Sprite* sprite) {
    if (frame < 0 || frame > 1000) return;
    if (std::size_t(frame) >= list.size()) list.resize(std::size_t(frame) + 1);
    list[std::size_t(frame)] = sprite;
}

// Puts one picture where its name says: "SoilBlock.left.other@2".
void Enter(const Sprite& sprite, std::string_view name, SpriteStorage::BlockSpriteArray& block) {
    int frame = 0;
    if (const std::size_t at = name.find('@'); at != std::string_view::npos) {
        frame = ParseInt32(name.substr(at + 1)).value_or(0);
        name = name.substr(0, at);
    }
    auto words = Split(name, '.');
    words.erase(words.begin());  // the block itself

    SpriteStorage::DirectionSpritesArray* directed = nullptr;
    for (const auto& [word, direction] : directions) {
        if (words.empty() || words.front() != word) continue;
        words.erase(words.begin());
        auto& entries = block.directionSprites;
        auto found = std::find_if(entries.begin(), entries.end(),
                                  [way = direction](auto& each) { return each.direction == way; });
        if (found == entries.end()) found = entries.insert(found, {.direction = direction});
        directed = &*found;
        break;
    }
    const std::string kind = words.empty() ? "" : words.front();
    if (kind.empty())
        SetFrame(directed ? directed->sprites : block.sprites, frame, &sprite);
    else if (kind == "other")
        SetFrame(directed ? directed->anotherStateSprites : block.anotherStateSprites, frame, &sprite);
    else if (kind == "effect")
        SetFrame(directed ? directed->effectSprites : block.effectSprites, frame, &sprite);
    else if (kind == "top")
        SetFrame(block.alternativeSprites, frame, &sprite);
    else if (kind == "light")
        block.lightSprite = &sprite;
    else if (kind == "play1" || kind == "play2") {
        if (!block.animalAnimations) block.animalAnimations.emplace();
        SetFrame(block.animalAnimations->animalAnimationsArray[kind == "play2"].sprites, frame, &sprite);
    }
}

// What comes out of a trap is on the next tile in the trap's direction. It is drawn for a trap that faces right.
bool StrikesAhead(BlockType type) {
    return ConfigData::IsBlockTrap(type) && ConfigData::GetBlockDirection(type) != BlockDirection::None;
}
void TurnEffect(SpriteStorage::BlockSpriteArray& block) {
    block.shouldRotateEffectByDirection = true;
    block.effectOffset = {tileSize, 0};
    for (SpriteStorage::DirectionSpritesArray& each : block.directionSprites) {
        each.effectOffset = block.effectOffset;
        each.effectSprites = block.effectSprites;
    }
}
}  // namespace

void SpriteStorage::FillFromPictures() {
    std::unordered_map<BlockType, std::size_t> places;
    blockSprites.reserve(std::size_t(blockTypeCount));  // nearly all have a picture
    const auto blockOf = [&](std::string_view name) -> BlockSpriteArray* {
        const auto type = BlockTypeNamed(name.substr(0, name.find_first_of(".@")));
        if (!type) return nullptr;
        const auto [place, isNew] = places.emplace(*type, blockSprites.size());
        if (isNew) blockSprites.push_back({.blockType = *type});
        return &blockSprites[place->second];
    };
    constexpr std::string_view blocks = "blocks/", icons = "icons/";
    Sprites::ForEach(blocks, [&](const Sprite& sprite) {
        const std::string_view name = std::string_view(sprite.name).substr(blocks.size());
        if (BlockSpriteArray* block = blockOf(name)) Enter(sprite, name, *block);
    });
    Sprites::ForEach(icons, [&](const Sprite& sprite) {
        const std::string_view name = std::string_view(sprite.name).substr(icons.size());
        BlockSpriteArray* block = blockOf(name);
        if (!block) return;
        const std::size_t dot = name.find('.');
        if (dot == std::string_view::npos) block->uiSprite = &sprite;
        for (DirectionSpritesArray& each : block->directionSprites)
            for (const auto& [word, direction] : directions)
                if (each.direction == direction && dot != std::string_view::npos && name.substr(dot + 1) == word)
                    each.uiSprite = &sprite;
    });

    constexpr Vector2 corner{-tileSize / 2, -tileSize / 2};
    for (BlockSpriteArray& block : blockSprites) {
        block.blockSpriteOffset = corner;
        if (block.lightSprite) block.lightOffset = -corner - block.lightSprite->SizeInUnits() / 2;
        const Sprite* still = block.sprites.empty() ? nullptr : block.sprites.front();
        block.useGenericShadow = still && still->isOpaque && still->SizeInUnits() == Vector2{tileSize, tileSize};
        for (DirectionSpritesArray& each : block.directionSprites) {
            each.spritesOffset = corner;
            each.lightOffset = block.lightOffset;
            // A direction only uses its own lists, so it gets copies of those that nobody drew for it.
            if (each.sprites.empty()) each.sprites = block.sprites;
            if (each.anotherStateSprites.empty()) each.anotherStateSprites = block.anotherStateSprites;
        }
        if (StrikesAhead(block.blockType)) TurnEffect(block);
        if (block.animalAnimations) {
            block.animalAnimations->animalAnimationIdle.sprites = block.sprites;
            block.animalAnimations->animalAnimationFull.sprites = block.anotherStateSprites;
        }
    }
}
