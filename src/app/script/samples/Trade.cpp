// Vendors, altars and auctions.
#include "app/script/ScreenSample.h"
#include "features/auctions/Auctions.h"
#include "features/vendors/Vendors.h"
#include "model/items/DataFactory.h"
#include "model/items/NPCs.h"

namespace {
template <BlockType altar>
void ShowAltar() {
    VendorUI::SetVendorUIValues(AvatarsTile(), nullptr, altar);
}
void ShowVendor() {
    const auto record = DataFactory::SpawnDataClassForEnum(BlockType::VendorNPC);
    auto* vendor = As<IVendorNPC>(record);
    vendor->vendorNPCVisualLookType = 1;
    vendor->vendorNPCCatalogs = {1, 2};
    VendorUI::SetVendorUIValues(AvatarsTile(), record, BlockType::VendorNPC);
}
void ShowAuctions() { AuctionHouseUI::currentMapPoint = AvatarsTile(); }
const ScreenSample auctions{Screen::AuctionHouseUI, ShowAuctions};
const ScreenSample vendor{Screen::VendorUI, ShowVendor};
const ScreenSample altar{Screen::VendorUI, ShowAltar<BlockType::OldAltar>, "altar"};
}  // namespace
