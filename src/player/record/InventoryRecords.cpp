/*
 * Stamps a new familiar's record with its birth: the clock's ticks at construction.
 */
#include "player/record/InventoryRecords.h"

#include "net/transport/BrindleTime.h"

FamiliarInventoryData::FamiliarInventoryData() : dateOfBirthTicks(BrindleTime::Get().ticks) {}
