// Rules for the pictures of tiles.
#pragma once
#include "base/Vectors.h"
#include "model/config/ItemTypes.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

class World;
struct TilePicture;

namespace TileLooks {
TilePicture OfKind(BlockType type, bool isTop = false);
// Whether nothing covers it, and its kind has a picture for that: grass on soil, waves on water.
bool ShowsItsTop(const World& world, Vector2i mapPoint, LayerType layer);
// A tile's picture on one layer, which depends on its kind and on the tile above. Blocks with a state have their own
// rules.
TilePicture Plain(const World& world, Vector2i mapPoint, LayerType layer);
// The kind's sorting layer; pictures with soft edges use the one for transparency.
BlockSortingLayerType SortingLayer(BlockType type);
// Whether its own picture changes while it is animated, not only an effect over it.
bool HasFrames(BlockType type);
// Whether its surface moves over the tile.
bool DoesFlow(BlockType type);
}  // namespace TileLooks
