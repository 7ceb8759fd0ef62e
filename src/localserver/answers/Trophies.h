// Prizes that come unasked, and trophies that name who has won them, and when.
#pragma once
#include <string>
#include <vector>

#include "model/player/InventoryItemBase.h"
#include "model/world/BlockType.h"

class Session;

// Into the bag, and the player hears of it.
void Award(Session& session, const std::vector<BlockType>& prizes);

// A trophy's record for the bag.
InventoryRecord Engrave(BlockType trophy, const std::string& winner, std::int64_t ticks, const std::string& world = "");
