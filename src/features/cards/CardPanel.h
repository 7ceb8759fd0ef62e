// A large view of one card of the collection, with everything that can be done with it; or of a card back.
#pragma once
#include "features/cards/CardList.h"

struct CardPanel {
    enum Deed : std::uint8_t { Make, AddToDeck, RemoveFromDeck };  // Make also offers to turn it into dust or an item
    CollectionCardData card;
    std::optional<CardBacks> back;
    Deed deed = Make;
    CardDeckType deck{};
    CardFilter filter;  // of the list that the player can page through

    static void Open(CardPanel panel, int veilLayer);
    static void PutIn(const CollectionCardData& card);          // turns the item into a card, after a question
    static void TakeOut(const CollectionCardData& card);        // the reverse
    static std::string NameOf(const CollectionCardData& card);  // mentions it if the card is golden
};
