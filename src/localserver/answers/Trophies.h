// Trophies that name who has won them, and when.
#pragma once
#include <string>

#include "model/player/InventoryItemBase.h"
#include "model/world/BlockType.h"

// The record of one for the bag.
InventoryRecord Engrave(BlockType trophy, const std::string& winner, std::int64_t ticks, const std::string& world = "");
