// What players do with their familiars: they feed and name them, and find new ones in machines.
#pragma once
#include "model/player/InventoryKey.h"

// The screen about one of the player's familiars.
struct FamiliarInfoUI {
    static void SetFamiliarInfoUIValues(InventoryKey key);
};
