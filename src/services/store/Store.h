// The store that the game came from.
#pragma once

namespace Store {
// In the browser. The settings "StoreAddress" and "PackageIdentifier" say where it is; without them nothing opens.
void OpenOwnPage();
}  // namespace Store
