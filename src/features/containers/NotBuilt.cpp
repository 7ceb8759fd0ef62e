#include "base/NotBuilt.h"

#include "features/containers/Containers.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void Containers::AdjustGiftBoxAfterUpdate(WorldItemBase& item, Vector2i mapPoint) { NotBuilt("Containers::AdjustGiftBoxAfterUpdate"); }
void Containers::AdjustStorageAfterClose(WorldItemBase& item, Vector2i mapPoint) { NotBuilt("Containers::AdjustStorageAfterClose"); }
void Containers::DestroyGiftBoxPrize(Vector2i mapPoint) { NotBuilt("Containers::DestroyGiftBoxPrize"); }
void Containers::DoGiftBoxPrize(Vector2i mapPoint) { NotBuilt("Containers::DoGiftBoxPrize"); }
void ContainerScreens::InventoryItemSelected(InventoryKey) { NotBuilt("ContainerScreens::InventoryItemSelected"); }
