// What server and screens check before they change a player's cards.
#pragma once
#include "model/player/CollectionCardData.h"

class PlayerData;

namespace CardUse {
inline constexpr int mostCopies = 99, mostCopiesInDeck = 2;
// Whether the player can give up one copy without losing it from a deck.
bool CanSpare(const PlayerData& player, const CollectionCardData& card);
}  // namespace CardUse
