// After a trade everybody in the world sees the goods fly from one player to the other.
#pragma once
#include <string>
#include <vector>

#include "model/player/InventoryKey.h"

void FlyTradedItems(const std::string& giverId, const std::string& receiverId, const std::vector<InventoryKey>& items);
