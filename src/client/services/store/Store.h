// The store that the game came from.
#pragma once

namespace Store {
bool HasOwnPage();
// In the browser. The settings "StoreAddress" and "PackageIdentifier" say where it is; without them nothing opens.
void OpenOwnPage();
}  // namespace Store
