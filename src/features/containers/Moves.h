// Moves between the player's inventory and containers.
#pragma once
#include "model/player/InventoryKey.h"

class Node;

namespace Moves {
bool HasRoomFor(InventoryKey key, int amount, const Node* over);  // if there is none, says so over that node
}  // namespace Moves
