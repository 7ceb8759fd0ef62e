/*
 * Builds the page's link by joining two device settings around a fixed path; if either is empty it
 * logs a line and opens nothing.
 */
#include "services/store/Store.h"

#include "base/Log.h"
#include "base/Settings.h"
#include "engine/device/Web.h"

void Store::OpenOwnPage() {
    const std::string address = Settings::Device().GetString("StoreAddress");
    const std::string package = Settings::Device().GetString("PackageIdentifier");
    if (address.empty() || package.empty()) return LogInfo("this device knows no store with a page of the game");
    Web::OpenInBrowser(address + "/store/apps/details?id=" + package);
}
