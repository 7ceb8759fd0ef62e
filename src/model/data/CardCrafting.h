// The value of a collected card: its share of a deck's power, the dust that it yields and the dust that it costs; and
// the cards in packs.
#pragma once
#include <vector>

#include "model/data/CardConfigData.h"

enum class CardPackType : std::int32_t {
    None,
    Basic,
    Starter,
    UncommonOne,
    RareOne,
    UltraRareOne,
    LegendaryOne,
    GoldenLegendaryOne
};

namespace CardConfigData {
constexpr bool IsCard(Card card) { return card > Card::None && card < Card::END_OF_ENUM; }
// Packs card, copies and variant into one number for documents and messages. Invalid cards become the empty one.
constexpr std::int32_t CollectionCardDataToInt(const CollectionCardData& card) {
    return IsCard(card.cardType) ? std::int32_t(card.cardType) << 16 | card.count << 8 | std::int32_t(card.variant) : 0;
}
constexpr CollectionCardData IntToCollectionCardData(std::int32_t packed) {
    const auto card = Card(packed >> 16);
    return IsCard(card) ? CollectionCardData{CardVariant(packed & 0xFF), std::uint8_t(packed >> 8), card}
                        : CollectionCardData();
}

constexpr bool IsStarterCard(Card card) { return card >= Card::Card001 && int(card) <= 10; }
int GetCardCostValue(Card card);  // 1 for a common card to 5 for a legendary one

bool GetIsCraftable(const CollectionCardData& card);
int GetVantoraDustAmountFromCard(const CollectionCardData& card);  // 0 if it can't be crafted
int GetVantoraDustCraftingCostForCard(const CollectionCardData& card);

// The cards that a pack can contain, each with the highest number of copies. Packs with a single card have no list.
std::vector<CollectionCardData> GetPossibleCardsInPack(CardPackType pack);
CardPackType GetCardPackTypeByBlockType(BlockType type);
std::vector<CollectionCardData> RollPack(CardPackType pack);  // the contents of one pack
}  // namespace CardConfigData
