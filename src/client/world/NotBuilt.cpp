// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "client/world/WorldController.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void WorldController::CheckShouldActivateGroupPortal(Vector2i mapPoint) { NotBuilt("WorldController::CheckShouldActivateGroupPortal"); }
