// Changes of tiles. Pictures only depend on the current model: a change updates its own tile, and the neighbours that
// depend on it.
#include "client/audio/AudioManager.h"
#include "client/session/ControllerHelper.h"
#include "client/view/GenericStorage.h"
#include "client/view/TileAnimations.h"
#include "client/view/TileView.h"
#include "client/world/TileLooks.h"
#include "client/world/WorldController.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/world/World.h"

TilePicture TileLooks::OfKind(BlockType type, bool isTop) {
    if (type == BlockType::None) return {};
    GenericStorage& storage = *ControllerHelper::genericStorage;
    TilePicture picture;
    picture.sprite = isTop ? storage.GetBlockAlternativeSprite(type) : storage.GetBlockSprite(type);
    if (DoesFlow(type))
        picture.flow = isTop ? storage.GetAlternativeSharedMaterial(type) : storage.GetSharedMaterial(type);
    picture.offset = storage.GetBlockSpriteOffset(type);
    picture.floats = ConfigData::ShouldBlockUseFloatingBlockAnimation(type) || ConfigData::IsBlockRuleBot(type);
    picture.layer = SortingLayer(type);
    picture.order = std::int16_t(ConfigData::GetBlockSortingOrderInLayer(type));
    return picture;
}

bool TileLooks::ShowsItsTop(const World& world, Vector2i mapPoint, LayerType layer) {
    return ControllerHelper::genericStorage->GetBlockAlternativeSprite(world.GetBlockType(mapPoint, layer)) &&
           world.ShouldBLockUseAlternativeSprite(mapPoint, layer);
}

TilePicture TileLooks::Plain(const World& world, Vector2i mapPoint, LayerType layer) {
    return OfKind(world.GetBlockType(mapPoint, layer), ShowsItsTop(world, mapPoint, layer));
}

BlockSortingLayerType TileLooks::SortingLayer(BlockType type) {
    const BlockSortingLayerType layer = ConfigData::GetBlockSortingLayerType(type);
    if (!ConfigData::GetSpriteContainsAlpha(type)) return layer;
    switch (layer) {
        case BlockSortingLayerType::Front: return BlockSortingLayerType::FrontWithAlpha;
        case BlockSortingLayerType::Block: return BlockSortingLayerType::BlockWithAlphaBeforeBlock;
        case BlockSortingLayerType::Props: return BlockSortingLayerType::PropsWithAlpha;
        default: return layer;
    }
}

bool TileLooks::HasFrames(BlockType type) {
    return ConfigData::ShouldBlockUseSpriteAnimation(type) || ConfigData::GetShouldBlockUseAnimalAnimation(type);
}

bool TileLooks::DoesFlow(BlockType type) {
    return ConfigData::GetOffsetAnimationSpeedX(type) != 0 || ConfigData::GetOffsetAnimationSpeedY(type) != 0;
}

void WorldController::ChangeBlock(Vector2i mapPoint, LayerType layer) {
    const Vector2i below{mapPoint.x, mapPoint.y - 1}, above{mapPoint.x, mapPoint.y + 1};
    if (!world->IsMapPointInWorld(mapPoint)) return;
    // The tile above decides whether a block shows its top. An animated one keeps its frame.
    const auto showCoveredBlock = [&] {
        if (!TileLooks::HasFrames(world->GetBlockType(below)) || !ControllerHelper::tileAnimations->IsPlaying(below))
            ShowBlockSprite(below);
    };
    switch (layer) {
        case LayerType::Block:
            ShowBlock(mapPoint);
            ShowWiring(mapPoint);
            showCoveredBlock();
            ShowWater(below);
            ShowShadowsAround(mapPoint);
            break;
        case LayerType::Background:
            ShowBackground(mapPoint);
            ShowBackground(below);
            ShowShadowsAround(mapPoint);
            break;
        case LayerType::Water:
            ShowWater(mapPoint);
            ShowWater(below);
            ShowWater(above);  // a waterfall ends where the next one begins
            showCoveredBlock();
            break;
        case LayerType::Wiring: ShowWiring(mapPoint); break;
    }
}

void WorldController::ChangePlacedBlock(Vector2i mapPoint, LayerType layer, bool isLocalPlayer, float timeToWait) {
    StartRoutine(WaitToChangeBlock(mapPoint, layer, isLocalPlayer, timeToWait));
}

Routine WorldController::WaitToChangeBlock(Vector2i mapPoint, LayerType layer, bool isLocalPlayer, float timeToWait) {
    if (timeToWait > 0) {
        co_await Wait::Seconds(timeToWait);
    }
    ChangeBlock(mapPoint, layer);
    const BlockType type = world->GetBlockType(mapPoint, layer);
    if (type == BlockType::None || type == BlockType::Tree) co_return;
    // Entrances are only ever moved, so they sound like their mover.
    PlayAt(mapPoint, SoundType::CreateBlock, type == BlockType::EntrancePortal ? BlockType::EntrancePortalMover : type,
           isLocalPlayer);
}

void WorldController::ShowBackground(Vector2i mapPoint) {
    const bool isSeen = world->GetBlockBackgroundType(mapPoint) != BlockType::InvisibleBackground;
    ControllerHelper::tileView->Set(TilePart::Background, mapPoint,
                                    isSeen ? TileLooks::Plain(*world, mapPoint, LayerType::Background) : TilePicture());
}

void WorldController::ShowWater(Vector2i mapPoint) {
    TilePicture picture = TileLooks::Plain(*world, mapPoint, LayerType::Water);
    ControllerHelper::tileView->Set(TilePart::Water, mapPoint, picture);
    const BlockType type = world->GetBlockWaterType(mapPoint);
    if (ConfigData::IsBlockWaterFall(type))  // it foams where it begins and ends
        picture.frames = ControllerHelper::genericStorage->GetWaterFallAnimationSprites(
            type, world->GetWaterFallAnimation(mapPoint));
    picture.sprite = picture.frames.empty() ? nullptr : picture.frames[0];
    ControllerHelper::tileView->Set(TilePart::WaterFall, mapPoint, picture);
}
