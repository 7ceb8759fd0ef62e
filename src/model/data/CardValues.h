// The four numbers of a character card: as they are printed and, in the advanced game, as the cards in play change
// them.
#pragma once
#include <array>

#include "model/config/AvatarTypes.h"
#include "model/config/CardTypes.h"
#include "model/player/CollectionCardData.h"

// In the order in which they stand around a card, from the top clockwise.
enum class CardElement : std::int32_t { Fire, Air, Water, Earth };
using CardElements = std::array<int, 4>;

// What changes numbers. Players go by their places in the match, 0 and 1.
struct CardsInPlay {
    int mover = 0;
    std::array<Card, 2> effects{};  // that each has before him
    Card action = Card::None;       // that the mover has played this turn
    Card lastAction = Card::None;   // the other's, from the turn before
};

namespace CardConfigData {
CardElements GetCardElements(Card card);
CardElements GetCardElements(Card card, int owner, const CardsInPlay& inPlay);  // never below 0
// Whether the other's action keeps a player's effect card from doing more than changing numbers.
bool IsEffectSilenced(int owner, const CardsInPlay& inPlay);

// What players can show each other during a match, by the number that messages carry.
inline constexpr std::array playerBodyExpressionsAtCardGameUI = {AnimationNames::LOL, AnimationNames::Furious,
                                                                 AnimationNames::Depressed, AnimationNames::JollyArms,
                                                                 AnimationNames::Surprised};

// Both put the same stake; the house keeps its percents of both, but at least one coin.
int GetCardGameWinnerRediDoresForWager(int wager, int cutPercentage);
}  // namespace CardConfigData
