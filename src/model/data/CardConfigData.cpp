#include "model/data/CardConfigData.h"

#include <array>

namespace {
std::array<CardConfig, std::size_t(Card::END_OF_ENUM) + 1> cards;

using enum BlockType;
constexpr int firstCardHeld = 157;
struct HeldCard {
    BlockType plain, golden;
};
constexpr HeldCard heldCards[] = {
    {Card157Consumable, Card157GoldConsumable}, {Card158Consumable, Card158GoldConsumable},
    {Card159Consumable, Card159GoldConsumable}, {Card160Consumable, Card160GoldConsumable},
    {Card161Consumable, Card161GoldConsumable}, {Card162Consumable, Card162GoldConsumable},
    {Card163Consumable, Card163GoldConsumable},
};
}  // namespace

const CardConfig& CardConfigData::GetCardConfig(Card card) {
    static const CardConfig plain;
    return std::size_t(card) < cards.size() ? cards[std::size_t(card)] : plain;
}
void CardConfigData::Init() { cards = {}; }
void CardConfigData::SetCardConfig(Card card, CardConfig config) {
    if (std::size_t(card) < cards.size()) cards[std::size_t(card)] = std::move(config);
}

BlockType CardConfigData::GetCardInventoryBlockType(const CollectionCardData& card) {
    const auto index = std::size_t(int(card.cardType) - firstCardHeld);
    if (index >= std::size(heldCards)) return BlockType::None;
    return card.variant == CardVariant::None     ? heldCards[index].plain
           : card.variant == CardVariant::Golden ? heldCards[index].golden
                                                 : BlockType::None;
}

CollectionCardData CardConfigData::GetCollectionCardDataFromInventoryBlockType(BlockType type) {
    for (std::size_t i = 0; i < std::size(heldCards); i++) {
        const auto card = Card(firstCardHeld + int(i));
        if (type == heldCards[i].plain) return {CardVariant::None, 1, card};
        if (type == heldCards[i].golden) return {CardVariant::Golden, 1, card};
    }
    return {};
}

ItemRollValuation CardConfigData::GetCardBlockRarity(BlockType type) {
    const Card card = GetCollectionCardDataFromInventoryBlockType(type).cardType;
    return card == Card::None ? ItemRollValuation::None : ItemRollValuation(int(GetCardConfig(card).cardRarity) + 1);
}
