// How items look outside the inventory, where they lie, hang or are handed over.
#pragma once
#include "engine/draw/DrawList.h"

struct InventoryKey;

struct ItemPicture {
    const Sprite* sprite = nullptr;  // null if there is none
    ColorShift shift;                // of seeds, which share a few pictures

    static ItemPicture Of(InventoryKey key);
};

// Small pictures keep their size, the picture of a whole tile gets smaller. Without a picture the scale is 1.
namespace Functions {
float GetFloatingItemScaleMultiplier(const Sprite* sprite);  // lying on the ground
float GetDisplayBlockScaleMultiplier(const Sprite* sprite);  // in a display
float GetGiftBoxPrizeScaleMultiplier(const Sprite* sprite);  // over an opened gift box
}  // namespace Functions
