#pragma once
#include "model/items/Containers.h"

std::vector<ItemSlot> ContentsOf(const WorldItem& container);  // empty for other items
