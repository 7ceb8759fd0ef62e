// What the pictures and colliders of tiles follow from.
#pragma once
#include "base/Vectors.h"
#include "config/ItemTypes.h"
#include "world/model/BlockType.h"
#include "world/model/WorldEnums.h"

class World;
struct TilePicture;

namespace TileLooks {
// A tile's picture on one layer, as its kind and what lies above it say. Blocks with a state have their own rules.
TilePicture Plain(const World& world, Vector2i mapPoint, LayerType layer);
// The kind's layer of drawing; pictures with soft edges take its twin.
BlockSortingLayerType SortingLayer(BlockType type);
// A character or figure stands there instead of a picture.
bool IsFigure(BlockType type);
// Nothing shines through: water below has no surface.
bool IsSolid(BlockType type);
// Its surface moves over the tile.
bool DoesFlow(BlockType type);
}  // namespace TileLooks
