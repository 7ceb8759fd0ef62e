// What moves between the player's inventory and whatever holds things.
#pragma once
#include "model/player/InventoryKey.h"

class Node;

namespace Moves {
bool HasRoomFor(InventoryKey key, int amount, const Node* over);  // otherwise it says there what is full
}  // namespace Moves
