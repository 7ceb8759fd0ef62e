// The screens behind the options menu, as it sees them. One of them fades in while it fades out.
#pragma once
#include "model/world/BlockType.h"

struct RespawnPopupUI {
    static void UseAlphaTweens();
};
struct RecipeBookUI {
    inline static BlockType selectedItem{};  // what it shows when it opens
    static int GetUnseenItemsCount();
    static void AddUnseenItem(BlockType recipe);
};
