// The store that the game came from.
#pragma once

namespace Store {
bool HasOwnPage();
// In the browser. The deployment says where it is; without that nothing opens.
void OpenOwnPage();
}  // namespace Store
