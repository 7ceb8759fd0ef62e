// Items in the interface: their picture with its own colours, and their badge.
#pragma once
#include "engine/ui/Image.h"
#include "model/player/InventoryKey.h"

namespace ItemPictures {
// Nothing for the none key. Seeds take their own colours.
void Set(Image* image, InventoryKey key);
void SetRarityBadge(Image* image, InventoryKey key);
}  // namespace ItemPictures
