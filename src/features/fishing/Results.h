#pragma once
#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"

// What an attempt has brought, as the server reports it.
struct FishingResult {
    InventoryKey item;
    InventoryRecord record;
    double weight = 0, personalRecord = 0, worldRecord = 0;  // in pounds
    bool isPersonalRecord = false;
    int place = -1;         // among the best of its species, from 0; -1 for none
    bool isForCup = false;  // then the player doesn't keep the fish
    int standing = -1;      // in the cup, from 0
    double total = 0;       // with the current ticket
    int experience = 0;
};
void ShowResult(FishingResult result);
