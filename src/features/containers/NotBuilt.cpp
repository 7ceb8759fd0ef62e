#include "base/NotBuilt.h"

#include "features/containers/Containers.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void ContainerScreens::InventoryItemSelected(InventoryKey) { NotBuilt("ContainerScreens::InventoryItemSelected"); }
