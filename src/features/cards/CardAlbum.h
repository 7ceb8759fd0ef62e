// Tells screens that the server has answered about the player's cards. The player's record is already up to date then:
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
    bool isDone = true;  // otherwise refused; the player has been told
    CollectionCardData card;
};

struct CardStanding {
    std::string name;
    int place = 0, rating = 0;  // places count from 0
    CardLeagues league{};
};

namespace CardAlbum {
inline Signal<const CardNews&> changed;
inline Signal<const std::vector<CardStanding>&, const std::optional<CardStanding>&> standingsCame;  // the player's own
}  // namespace CardAlbum

// The cards or the card back from a pack; empty if the server refuses to open it.
struct PackContent {
    std::vector<CollectionCardData> cards;
    std::optional<CardBacks> back;
    bool IsEmpty() const { return cards.empty() && !back; }
};
namespace CardPacks {
void Open(BlockType item);
BlockType Opened();  // the last pack
void Answered(const PackContent& content);
}  // namespace CardPacks
