// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "gameplay/pets/PetIconsController.h"

// clang-format off
void PetIconsController::RemoveIcon(int) { NotBuilt("PetIconsController::RemoveIcon"); }
