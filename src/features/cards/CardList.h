// Which cards a view of the collection lists, by number, and the plain ones before the golden ones.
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
    bool isGolden = false;                 // what can be made: those instead of the plain ones
};
std::vector<CollectionCardData> ListCards(const PlayerData& player, const CardFilter& filter);
// The one after it or, with -1, before it, from either end to the other; also when it is in the list no more. None in
// an empty list.
CollectionCardData NextCard(const std::vector<CollectionCardData>& cards, const CollectionCardData& card, int step);
