// A card of the card game with a number of copies: an entry of a collection or deck, and the card in a request.
#pragma once
#include <cstdint>

enum class Card : std::int32_t { None, Card001, Card163 = 163, END_OF_ENUM };  // the others are only numbers
enum class CardVariant : std::uint8_t { None, Golden, END_OF_THE_ENUM };
enum class CardDeckType : std::int32_t { Basic, Advanced };
// Why a card can't be added to a deck.
enum class CardDeckError : std::int32_t { None, DeckFull, TooManyCopies, NotInCollection, TooPowerful, WrongType };
enum class CardBacks : std::int32_t { Basic, Special01, Special02 };
enum class CardLeagues : std::int32_t {
    None,
    Wood,
    Stone,
    Iron,
    Bronze,
    Silver,
    Gold,
    Platinum,
    Ruby,
    Emerald,
    Diamond
};

struct CollectionCardData {
    CardVariant variant = CardVariant::None;
    std::uint8_t count = 0;
    Card cardType = Card::None;

    constexpr bool operator==(const CollectionCardData&) const = default;
};
