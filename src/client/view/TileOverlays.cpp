// What an animated block has besides its own picture: an effect that is drawn over it, and a light.
#include "base/Random.h"
#include "client/session/ControllerHelper.h"
#include "client/view/GenericStorage.h"
#include "client/view/TileAnimations.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/items/SmallRecords.h"
#include "model/world/BlockSet.h"

namespace {
using enum BlockType;

constexpr BlockSet beds{Bed, WaterBed, BaroqueBed, BedBlack};  // their effect is the blanket over the sleeper
constexpr BlockSet teslaSpheres{TeslaSphere, TeslaSphereConstant};

constexpr float steadyAlpha = 0.4f;
constexpr float flashSpeed = 0.75f, fullFlash = 0.5f;  // in alpha

// A flicker without visible rhythm, 0 to 1.
float Flicker(float time) {
    const float sum = 0.3f * std::sin(time * 0.9f) + 0.2f * std::sin(time * 2.3f + 1) + 0.15f * std::sin(time * 4.7f);
    return std::clamp(0.5f + sum, 0.0f, 1.0f);
}

Vector2 AnyPlaceOnTheTile() { return Vector2{float(Random::Range(0, 25)), float(Random::Range(0, 25))} / 100; }
}  // namespace

// --- Effects

void TileAnimations::BeginEffect(Tile& tile, Vector2i mapPoint, const WorldItemBase* item) {
    GenericStorage& storage = *ControllerHelper::genericStorage;
    const BlockType type = tile.blockType;
    Player& player = tile.effect;
    player.frames = storage.GetBlockEffectSprites(type, tile.direction);
    if (player.frames.empty()) return;
    player.speed = ConfigData::BlockEffectSpriteAnimationSpeed(type);
    player.type = ConfigData::GetBlockEffectSpriteAnimationType(type);
    player.plays = player.type != Type::Trap;

    const TilePicture& block = ControllerHelper::tileView->At(TilePart::Block, mapPoint);
    const bool turns = storage.GetRotateEffectByDirection(type);
    const bool isInFront = ConfigData::IsTrapAmongBlocksWithAlpha(type);
    TilePicture picture{.offset = tile.rest + storage.GetBlockEffectOffset(type, tile.direction),
                        .rotation = turns ? ConfigData::GetBlockEffectEulerAnglesByDirection(tile.direction).z : 0,
                        .layer = isInFront ? BlockSortingLayerType::Front : block.layer,
                        .order = std::int16_t(beds.Contains(type) ? 32767 : block.order + 20)};
    switch (player.type) {
        case Type::FadeInOut: player.fade = Wave::FadeOf(type); break;
        case Type::EffectRandomCooldownWithFadeAndPosition:
            picture.offset = tile.rest + AnyPlaceOnTheTile();
            picture.color.a = 0;
            [[fallthrough]];
        case Type::EffectRandomCooldown: player.pause = NewPause(type); break;
        case Type::Trap: break;
        default: player.BeginAnywhere();
    }
    // A closed exit shows how many of its keys have been found.
    if (const auto* exit = dynamic_cast<const INetherExit*>(item)) {
        const auto* keys = dynamic_cast<const NetherExitData*>(item);
        const int found = keys ? keys->collectedKeysCount : 0;
        player.plays = false;
        if (exit->isOpen) return;
        if (std::size_t(found) < player.frames.size()) player.frame = found;
    }
    picture.sprite = player.frames[std::size_t(player.frame)];
    ControllerHelper::tileView->Set(TilePart::Effect, mapPoint, picture);
}

void TileAnimations::UpdateEffect(Tile& tile, TilePicture& picture, float seconds) {
    Player& player = tile.effect;
    if (player.pause > 0) {
        player.pause -= seconds;
    } else if (player.type == Type::FadeInOut) {
        picture.color.a = player.fade.Advance(seconds);
    } else if (player.type == Type::EffectRandomCooldownWithFadeAndPosition) {
        player.timer += seconds * player.speed;  // up to 1 it appears, up to 2 it vanishes
        picture.color.a = std::max(0.0f, 1 - std::abs(player.timer - 1));
        if (player.timer < 2) return;
        player.timer = 0;
        player.pause = NewPause(tile.blockType);
        picture.offset = tile.rest + AnyPlaceOnTheTile();
    } else if (const Step step = player.Advance(seconds); step != Step::None) {
        picture.sprite = player.frames[std::size_t(player.frame)];
        if (step == Step::Loop && player.type == Type::EffectRandomCooldown) player.pause = NewPause(tile.blockType);
    }
}

// --- Lights

void TileAnimations::BeginLight(Tile& tile, Vector2i mapPoint) {
    const BlockType type = tile.blockType;
    const TilePicture picture = LightOf(tile, mapPoint);
    Player& player = tile.light;
    player.fade = teslaSpheres.Contains(type) ? Wave{0.1f, 0.9f, 20} : Wave{0.35f, 0.5f, 9};
    player.timer = Random::Value() * 100;
    if (!picture.sprite || ConfigData::IsBlockTrap(type)) return;  // a trap lights up when it strikes
    player.type = ConfigData::BlockLightSpriteAnimationType(type);
    player.plays = player.type != Type::SteadyLight;
    if (player.type == Type::FadeInOut) {
        player.fade = tile.effect.type == Type::FadeInOut ? tile.effect.fade : Wave::FadeOf(type);
        if (type == BlockType::WarningLight) player.type = Type::WarningLight;
    }
    ControllerHelper::tileView->Set(TilePart::Light, mapPoint, picture);
}

TilePicture TileAnimations::LightOf(const Tile& tile, Vector2i mapPoint) {
    GenericStorage& storage = *ControllerHelper::genericStorage;
    const TilePicture& block = ControllerHelper::tileView->At(TilePart::Block, mapPoint);
    const float scale = storage.GetBlockLightScaleFactor(tile.blockType);
    return {.sprite = storage.GetBlockLightSprite(tile.blockType),
            .offset = tile.rest + storage.GetBlockLightOffset(tile.blockType, tile.direction),
            .scale = {scale, scale},
            .color = Color::white.WithAlpha(steadyAlpha),
            .layer = block.layer,
            .order = std::int16_t(block.order + 500),
            .additive = true};
}

// For a trap that strikes. Only the light of a Tesla sphere flickers.
void TileAnimations::SetLight(Vector2i mapPoint, float alpha) {
    const auto found = tiles.find(mapPoint);
    if (found == tiles.end()) return;
    found->second.light.plays = alpha > 0 && teslaSpheres.Contains(found->second.blockType);
    TilePicture light = LightOf(found->second, mapPoint);
    light.color.a = alpha;
    if (alpha <= 0) light.sprite = nullptr;
    ControllerHelper::tileView->Set(TilePart::Light, mapPoint, light);
}

void TileAnimations::FlashPortal(Vector2i mapPoint) {
    const auto found = tiles.find(mapPoint);
    if (found != tiles.end() && found->second.blockType == EntrancePortal) found->second.isFlashRising = true;
}

void TileAnimations::UpdateLight(Tile& tile, TilePicture& picture, float seconds) {
    Player& player = tile.light;
    if (player.type == Type::WarningLight) {
        const Player& block = tile.block;  // in time with the block's loops, half a loop later
        const float loop = block.frames.empty() ? 1 : (float(block.frame) + block.timer) / float(block.frames.size());
        picture.color.a = player.fade.At(loop + 0.5f);
    } else if (player.type == Type::FadeInOut) {
        picture.color.a = player.fade.Advance(seconds);
    } else {
        tile.flash =
            std::clamp(tile.flash + seconds * (tile.isFlashRising ? flashSpeed : -flashSpeed), 0.0f, fullFlash);
        if (tile.flash == fullFlash) tile.isFlashRising = false;
        player.timer = std::fmod(player.timer + seconds * player.fade.speed, 1000.0f);
        picture.color.a = Lerp(player.fade.low, player.fade.high, Flicker(player.timer)) + tile.flash;
    }
}
