// The cards that a view of the collection lists: by number, plain ones before golden ones.
#pragma once
#include <array>
#include <vector>

#include "features/cards/Cards.h"
#include "model/config/CardTypes.h"
#include "model/player/CollectionCardData.h"

class PlayerData;

struct CardFilter {
    CardCollectionUI::CollectionView view{};
    std::array<bool, 3> hiddenKinds{};     // characters, actions, effects
    std::array<bool, 5> hiddenRarities{};  // from common to legendary
    bool isGolden = false;                 // when crafting: golden cards instead of plain ones
};
std::vector<CollectionCardData> ListCards(const PlayerData& player, const CardFilter& filter);
// The next card or, with -1, the previous one, wrapping around. `card` needn't be in the list any more. Card::None if
// the list is empty.
CollectionCardData NextCard(const std::vector<CollectionCardData>& cards, const CollectionCardData& card, int step);
