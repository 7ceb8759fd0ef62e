// Takes things off the local player: puts on the defaults instead, and updates the drawer and the belt.
#pragma once
#include "model/bson/BSONValue.h"

struct InventoryKey;

// Ordered by a world or a changed rule.
void ResetPlayerHotSpots(const BSONObject& message, bool sendMessageToServer);
// For an item of which the player loses the last piece.
void TakeOff(InventoryKey item);
