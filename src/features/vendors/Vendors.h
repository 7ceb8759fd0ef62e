// Vendors and altars: what they sell for gems, byte coins or other things.
#pragma once
#include "base/Vectors.h"
#include "model/items/WorldItemBase.h"
#include "model/world/BlockType.h"

namespace VendorUI {
void SetVendorUIValues(Vector2i mapPoint, WorldItem vendor,
                       BlockType block);  // for the next opening; altars have no data
}
