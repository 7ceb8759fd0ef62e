// The recipe book: what can be bred from the seeds of two others, and what the player has found out about it.
#pragma once
#include "model/world/BlockType.h"

struct RecipeBookUI {
    inline static BlockType selectedItem{};  // what it shows when it opens
    static int GetUnseenItemsCount();        // found, and not looked at yet
    static void AddUnseenItem(BlockType recipe);
    static void ForgetUnseenItems();
};
