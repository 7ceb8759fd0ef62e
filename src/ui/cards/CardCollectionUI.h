// The screen of the player's cards, as others see it.
#pragma once

struct CardCollectionUI {
    static bool IsMatchmaking();  // it looks for an opponent
};
