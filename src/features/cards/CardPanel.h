// One card of the collection, large, with all that can be done with it; or a card back.
#pragma once
#include "features/cards/CardList.h"

struct CardPanel {
    enum Deed : std::uint8_t { Make, AddToDeck, RemoveFromDeck };  // or turn into dust, or take out as an item
    CollectionCardData card;
    std::optional<CardBacks> back;
    Deed deed = Make;
    CardDeckType deck{};
    CardFilter filter;  // of the list that one can leaf through

    static void Open(CardPanel panel, int veilLayer);
    static void PutIn(const CollectionCardData& card);    // into the collection, for its item; the player is asked
    static void TakeOut(const CollectionCardData& card);  // the other way
    static std::string NameOf(const CollectionCardData& card);  // says when it is a golden one
};
