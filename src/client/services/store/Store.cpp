#include "client/services/store/Store.h"

#include "base/Log.h"
#include "base/Settings.h"
#include "engine/device/Web.h"

namespace {
std::string AddressOfOwnPage() {
    const std::string address = Settings::Device().GetString("StoreAddress");
    const std::string package = Settings::Device().GetString("PackageIdentifier");
    return address.empty() || package.empty() ? "" : address + "/store/apps/details?id=" + package;
}
}  // namespace

bool Store::HasOwnPage() { return !AddressOfOwnPage().empty(); }

void Store::OpenOwnPage() {
    const std::string address = AddressOfOwnPage();
    if (address.empty()) return LogInfo("this device knows no store with a page of the game");
    Web::OpenInBrowser(address);
}
