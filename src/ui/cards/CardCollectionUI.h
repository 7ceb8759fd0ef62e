// The screen of the player's cards, as others see it.
#pragma once

struct CardCollectionUI {
    enum class CollectionView { OwnedCards };
    static void SetCardCollectionUIValues(CollectionView view, int blackVeilLayer);
    static bool IsMatchmaking();  // it looks for an opponent
};
