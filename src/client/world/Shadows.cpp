// Blocks cast shadows down and to the right, on the walls behind: each has up to four pieces, one for each tile that it
// falls on. A piece is only visible where there is a wall.
#include "client/session/ControllerHelper.h"
#include "client/view/GenericStorage.h"
#include "client/view/SeededTreeView.h"
#include "client/view/TileView.h"
#include "client/world/WorldController.h"
#include "model/config/Device.h"
#include "model/config/blocks/BlockTable.h"
#include "model/world/World.h"

namespace {
struct Piece {
    TilePart part;
    ShadowPiece kind;
    Vector2i fallsOn;  // from the block's tile
};
constexpr Piece pieces[] = {{TilePart::ShadowCenter, ShadowPiece::Center, {0, 0}},
                            {TilePart::ShadowRight, ShadowPiece::Right, {1, 0}},
                            {TilePart::ShadowBottom, ShadowPiece::Bottom, {0, -1}},
                            {TilePart::ShadowCorner, ShadowPiece::Corner, {1, -1}}};

bool HasWall(const World& world, Vector2i p) {
    const BlockType wall = world.GetBlockBackgroundType(p);
    return wall != BlockType::None && wall != BlockType::InvisibleBackground;
}

// Blocks in the front layer cast their shadow on the walls, but on another block it is drawn behind that block's edges.
BlockSortingLayerType LayerOfShadow(const World& world, BlockType caster, Vector2i p) {
    const BlockType hit = world.GetBlockType(p);
    const bool fallsOnBlock =
        hit != BlockType::None && ConfigData::GetBlockSortingLayerType(hit) == BlockSortingLayerType::Block;
    return fallsOnBlock && ConfigData::GetBlockSortingLayerType(caster) == BlockSortingLayerType::Front
               ? BlockSortingLayerType::BlockShadow
               : ConfigData::GetBlockShadowSortingLayerType(caster);
}
}  // namespace

void WorldController::ShowShadows(Vector2i mapPoint) {
    TileView& tiles = *ControllerHelper::tileView;
    if (!ConfigData::useShadows || !tiles.Has(TilePart::Block, mapPoint)) return;
    const BlockType type = world->GetBlockType(mapPoint);
    const WorldItem item = world->GetWorldItemData(mapPoint);
    const BlockDirection direction = item ? item->blockDirection : BlockDirection::None;
    const Vector2 corner = tiles.At(TilePart::Block, mapPoint).offset;
    for (const Piece& piece : pieces) {
        const PlacedSprite shadow = ControllerHelper::genericStorage->GetBlockShadow(piece.kind, type, direction,
                                                                                     item && item->useAnotherSprite);
        const Vector2i target = mapPoint + piece.fallsOn;
        TilePicture picture;
        if (HasWall(*world, target)) picture.sprite = shadow.sprite;
        picture.offset = corner + shadow.offset;
        picture.layer = LayerOfShadow(*world, type, target);
        tiles.Set(piece.part, mapPoint, picture);
    }
}

void WorldController::ShowShadowsAround(Vector2i mapPoint) {
    for (const Piece& piece : pieces) {
        const Vector2i caster = mapPoint - piece.fallsOn;
        ShowShadows(caster);
        if (SeededTreeView* tree = GetTreeVisualization(caster)) tree->EnableShadows();
    }
}
