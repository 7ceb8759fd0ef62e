// The store that the game came from.
#pragma once

namespace Store {
bool HasOwnPage();
// Opens it in the browser, if the deployment sets its address.
void OpenOwnPage();
}  // namespace Store
