#include "client/services/store/Store.h"

#include "base/Log.h"
#include "engine/device/Web.h"
#include "model/config/Deployment.h"

namespace {
std::string AddressOfOwnPage() {
    using namespace ConfigData;
    return storeAddress.empty() || packageIdentifier.empty()
               ? ""
               : storeAddress + "/store/apps/details?id=" + packageIdentifier;
}
}  // namespace

bool Store::HasOwnPage() { return !AddressOfOwnPage().empty(); }

void Store::OpenOwnPage() {
    const std::string address = AddressOfOwnPage();
    if (address.empty()) return LogInfo("this device has no store with a page for the game");
    Web::OpenInBrowser(address);
}
