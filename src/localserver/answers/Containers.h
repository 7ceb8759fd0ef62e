#pragma once
#include "model/items/Containers.h"

class World;

std::vector<ItemSlot> ContentsOf(const WorldItem& container);  // empty for other items
// Familiars once hatched without their record, and couldn't eat. Some were put into containers.
void AddMissingRecords(const World& world);
