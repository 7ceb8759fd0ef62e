// What the local player has to take off: the defaults come on, and drawer and belt notice.
#pragma once
#include "model/bson/BSONValue.h"

struct InventoryKey;

// A world or a changed rule orders it.
void ResetPlayerHotSpots(const BSONObject& message, bool sendMessageToServer);
// The last piece of it leaves the inventory.
void TakeOff(InventoryKey item);
