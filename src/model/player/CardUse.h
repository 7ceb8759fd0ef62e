// What server and screens ask of a player's cards before they change.
#pragma once
#include "model/player/CollectionCardData.h"

class PlayerData;

namespace CardUse {
inline constexpr int mostCopies = 99, mostCopiesInDeck = 2;
// One copy can go, and no deck misses it.
bool CanSpare(const PlayerData& player, const CollectionCardData& card);
}  // namespace CardUse
