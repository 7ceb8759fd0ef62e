#include "model/player/CardUse.h"

#include "model/player/PlayerData.h"

bool CardUse::CanSpare(const PlayerData& player, const CollectionCardData& card) {
    const int held = player.GetPlayerCardAmount(card);
    const auto keepsIts = [&](const std::vector<CollectionCardData>& deck) {
        return std::ranges::none_of(deck, [&](const CollectionCardData& entry) {
            return entry.cardType == card.cardType && entry.variant == card.variant && entry.count >= held;
        });
    };
    return held > 0 && keepsIts(player.basicDeck) && keepsIts(player.advancedDeck);
}
