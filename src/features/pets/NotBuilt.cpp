#include "base/NotBuilt.h"

#include "features/pets/Pets.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void FamiliarInfoUI::SetFamiliarInfoUIValues(InventoryKey, InventoryRecord) { NotBuilt("FamiliarInfoUI::SetFamiliarInfoUIValues"); }
