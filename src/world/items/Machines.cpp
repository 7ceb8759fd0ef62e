/*
 * One list of fields serves both writing and reading, with the nested inventory data added last.
 */
#include "world/items/Machines.h"

#include "player/record/InventoryDataFactory.h"

void IFAMEvolverator::Fields(BSONFields& fields) {
    fields("familiarBeingEvolvedAsBlockType", itemInWork)("evolveStartTimeInTicks", startTimeInTicks);
    InventoryDataFactory::Field(fields, "inventoryData", inventoryData);
}
