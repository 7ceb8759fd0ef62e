#include "base/NotBuilt.h"

#include "features/pets/Pets.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void Pets::HideAllPetWrenches() { NotBuilt("Pets::HideAllPetWrenches"); }
void Pets::ShowAllPetWrenches() { NotBuilt("Pets::ShowAllPetWrenches"); }
void Pets::UpdatePetData(int id, IPet& petData) { NotBuilt("Pets::UpdatePetData"); }
void PetIconsController::RemoveIcon(int) { NotBuilt("PetIconsController::RemoveIcon"); }
void FamiliarInfoUI::SetFamiliarInfoUIValues(InventoryKey, InventoryRecord) { NotBuilt("FamiliarInfoUI::SetFamiliarInfoUIValues"); }
