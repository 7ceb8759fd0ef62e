#pragma once
#include "engine/scene/Component.h"
#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"

struct IPet;

// A pet as it walks through the world.
class AIPetSceneActorBase : public Component {};

// The signs over pets that tell what they need.
class PetIconsController : public Component {
public:
    void RemoveIcon(int petId);
};

struct FamiliarInfoUI {
    static void SetFamiliarInfoUIValues(InventoryKey key, InventoryRecord record);
};

namespace Pets {
void HideAllPetWrenches();
void ShowAllPetWrenches();
void UpdatePetData(int id, IPet& petData);
}  // namespace Pets
