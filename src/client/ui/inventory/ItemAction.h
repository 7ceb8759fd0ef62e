// One more entry in the menu of an item that the player holds down, for some kinds; an item may have one only.
//     const ItemAction ENTRY{IsPickaxe, "REPAIR", ButtonIconSprites::Repair, Screen::MiningPickaxeRepairingUI, Choose};
#pragma once
#include "base/Entry.h"
#include "client/ui/framework/Screen.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "model/player/InventoryKey.h"

struct ItemAction {
    bool (*fits)(BlockType type);
    const char* text;  // its key
    ButtonIconSprites icon;
    Screen screen;  // where it leads
    // Tells that screen what to show. False: there is nothing to see.
    bool (*prepare)(InventoryKey item);
    bool endsContainers = false;  // the screen of an open one goes first
    Entered<ItemAction> entered{this};
};
