// What a collected card is worth: its share of a deck's power, the dust that it becomes and the dust that it costs; and
// what packs may hold.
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
// One number, as documents and messages carry it: card, copies, variant. What names no card is the empty one.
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
int GetVantoraDustAmountFromCard(const CollectionCardData& card);  // 0 when it can't be crafted
int GetVantoraDustCraftingCostForCard(const CollectionCardData& card);

// Each card with the most copies that one pack can bring. Packs with a single card have no list.
std::vector<CollectionCardData> GetPossibleCardsInPack(CardPackType pack);
CardPackType GetCardPackTypeByBlockType(BlockType type);
std::vector<CollectionCardData> RollPack(CardPackType pack);  // what is in one
}  // namespace CardConfigData
