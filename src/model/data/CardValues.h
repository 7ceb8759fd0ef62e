// The four numbers of a character card: as printed and, in the advanced game, as changed by the cards in play.
#pragma once
#include <array>

#include "model/config/AvatarTypes.h"
#include "model/config/CardTypes.h"
#include "model/player/CollectionCardData.h"

// In their order around a card, clockwise from the top.
enum class CardElement : std::int32_t { Fire, Air, Water, Earth };
using CardElements = std::array<int, 4>;

// The cards that change numbers. Players are numbered 0 and 1, as in the match.
struct CardsInPlay {
    int mover = 0;
    std::array<Card, 2> effects{};  // each player's
    Card action = Card::None;       // played by the mover this turn
    Card lastAction = Card::None;   // played by the other player in the previous turn
};

namespace CardConfigData {
CardElements GetCardElements(Card card);
CardElements GetCardElements(Card card, int owner, const CardsInPlay& inPlay);  // never below 0
// Whether the other player's action card limits a player's effect card to changing numbers.
bool IsEffectSilenced(int owner, const CardsInPlay& inPlay);

// The expressions that players can show during a match. Messages contain the index.
inline constexpr std::array playerBodyExpressionsAtCardGameUI = {AnimationNames::LOL, AnimationNames::Furious,
                                                                 AnimationNames::Depressed, AnimationNames::JollyArms,
                                                                 AnimationNames::Surprised};

// Both players stake the same amount. The house keeps a percentage of the total, but at least one coin.
int GetCardGameWinnerRediDoresForWager(int wager, int cutPercentage);
}  // namespace CardConfigData
