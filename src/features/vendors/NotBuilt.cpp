#include "base/NotBuilt.h"

#include "features/vendors/Vendors.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void VendorUI::SetVendorUIValues(Vector2i, WorldItem, BlockType) { NotBuilt("VendorUI::SetVendorUIValues"); }
