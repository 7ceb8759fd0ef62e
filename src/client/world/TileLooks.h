// What the pictures and colliders of tiles follow from.
#pragma once
#include "base/Vectors.h"
#include "model/config/ItemTypes.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

class World;
struct TilePicture;

namespace TileLooks {
TilePicture OfKind(BlockType type, bool isTop = false);
// Nothing covers it, and its kind has a picture for that: grass on soil, waves on water.
bool ShowsItsTop(const World& world, Vector2i mapPoint, LayerType layer);
// A tile's picture on one layer, as its kind and what lies above it say. Blocks with a state have their own rules.
TilePicture Plain(const World& world, Vector2i mapPoint, LayerType layer);
// The kind's layer of drawing; pictures with soft edges take its twin.
BlockSortingLayerType SortingLayer(BlockType type);
// Its own picture changes while its animation is on, not only what is drawn over it.
bool HasFrames(BlockType type);
// Its surface moves over the tile.
bool DoesFlow(BlockType type);
}  // namespace TileLooks
