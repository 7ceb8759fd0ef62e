// An extra entry, for some kinds of items, in the menu that opens when an item is held down. An item can have only one.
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
    // Tells that screen what to show. False if there is nothing to show.
    bool (*prepare)(InventoryKey item);
    bool endsContainers = false;  // closes an open container's screen first
    Entered<ItemAction> entered{this};
};
