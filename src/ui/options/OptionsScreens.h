// The screens behind the options menu, as it sees them. One of them fades in while it fades out.
#pragma once
#include "world/model/BlockType.h"

struct RespawnPopupUI {
    static void UseAlphaTweens();
};
struct RecipeBookUI {
    static int GetUnseenItemsCount();
    static void AddUnseenItem(BlockType recipe);
};
