#pragma once
#include "base/Vectors.h"
#include "world/items/WorldItemBase.h"
#include "world/model/BlockType.h"

struct VendorUI {
    static void SetVendorUIValues(Vector2i mapPoint, WorldItem vendor, BlockType block);  // altars have no record
};
