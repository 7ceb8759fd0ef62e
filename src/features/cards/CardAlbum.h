// What the server says of the player's cards is booked in one place, whichever screen is open; screens hear of it here,
// and show the record as it is then:
//     CardAlbum::changed.Add(this, [this](const CardNews& news) { ShowCards(); });
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "base/Signal.h"
#include "model/player/CollectionCardData.h"
#include "model/player/InventoryKey.h"

struct CardNews {
    enum What : std::uint8_t { Deck, Crafted, Dusted, Extracted, MovedIn, Back, Other } what = Other;
    bool isDone = true;  // or refused; the player has been told
    CollectionCardData card;
};

struct CardStanding {
    std::string name;
    int place = 0, rating = 0;  // places from 0
    CardLeagues league{};
};

namespace CardAlbum {
inline Signal<const CardNews&> changed;
inline Signal<const std::vector<CardStanding>&, const std::optional<CardStanding>&> standingsCame;  // and the own one
}  // namespace CardAlbum

// What was in a pack, or which back: nothing when the server refuses to open it.
struct PackContent {
    std::vector<CollectionCardData> cards;
    std::optional<CardBacks> back;
    bool IsEmpty() const { return cards.empty() && !back; }
};
namespace CardPacks {
void Open(BlockType item);
BlockType Opened();  // the last one
void Answered(const PackContent& content);
}  // namespace CardPacks
