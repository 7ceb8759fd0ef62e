#include "model/player/InventoryRecords.h"

#include "model/transport/BrindleTime.h"

FamiliarInventoryData::FamiliarInventoryData() : dateOfBirthTicks(BrindleTime::Get().ticks) {}
