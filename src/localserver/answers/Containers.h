#pragma once
#include "model/items/Containers.h"

std::vector<ItemSlot> ContentsOf(const WorldItem& container);  // nothing for other items
