// Prizes that players needn't ask for, and trophies that say who has won them, and when.
#pragma once
#include <string>
#include <vector>

#include "model/player/InventoryItemBase.h"
#include "model/world/BlockType.h"

class Session;

// Gives the prizes, and tells the player.
void Award(Session& session, const std::vector<BlockType>& prizes);

// A trophy's inventory record.
InventoryRecord Engrave(BlockType trophy, const std::string& winner, std::int64_t ticks, const std::string& world = "");
