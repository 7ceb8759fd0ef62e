#pragma once
#include "world/items/Containers.h"

std::vector<ItemSlot> ContentsOf(const WorldItem& container);  // nothing for other items
