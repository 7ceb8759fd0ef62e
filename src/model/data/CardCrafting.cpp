#include "model/data/CardCrafting.h"

#include <array>
#include <numeric>

#include "base/Random.h"

namespace {
struct Dust {
    int gained, goldenGained, cost, goldenCost;
};
constexpr Dust dust[] = {
    {1, 25, 25, 250}, {2, 50, 50, 400}, {5, 150, 150, 900}, {20, 500, 500, 2000}, {100, 1500, 1500, 3000}};

const Dust& DustOf(const CollectionCardData& card) {
    static constexpr Dust nothing{};
    const auto rarity = std::size_t(CardConfigData::GetCardConfig(card.cardType).cardRarity);
    return rarity < std::size(dust) && CardConfigData::GetIsCraftable(card) ? dust[rarity] : nothing;
}
}  // namespace

int CardConfigData::GetCardCostValue(Card card) {
    const int rarity = int(GetCardConfig(card).cardRarity);
    return rarity >= 0 && rarity < int(std::size(dust)) ? rarity + 1 : 1;
}

bool CardConfigData::GetIsCraftable(const CollectionCardData& card) {
    const bool isGivenAtTheStart = IsStarterCard(card.cardType) && card.variant == CardVariant::None;
    return !isGivenAtTheStart && GetCardInventoryBlockType(card) == BlockType::None &&
           GetCardConfig(card.cardType).isCraftable;
}
int CardConfigData::GetVantoraDustAmountFromCard(const CollectionCardData& card) {
    return card.variant == CardVariant::Golden ? DustOf(card).goldenGained : DustOf(card).gained;
}
int CardConfigData::GetVantoraDustCraftingCostForCard(const CollectionCardData& card) {
    return card.variant == CardVariant::Golden ? DustOf(card).goldenCost : DustOf(card).cost;
}

namespace {
constexpr int firstInPacks = 11, lastInPacks = 156, cardsInBasicPack = 5;

struct Pack {
    int cards;
    std::array<int, 5> weights;  // by rarity
    float golden;                // the chance that a card is golden
};
constexpr Pack packs[] = {{},
                          {cardsInBasicPack, {55, 30, 10, 4, 1}, 0.05f},
                          {},  // the starter's cards are always the same
                          {1, {0, 1, 0, 0, 0}, 0},
                          {1, {0, 0, 1, 0, 0}, 0},
                          {1, {0, 0, 0, 1, 0}, 0},
                          {1, {0, 0, 0, 0, 1}, 0},
                          {1, {0, 0, 0, 0, 1}, 1}};
}  // namespace

std::vector<CollectionCardData> CardConfigData::RollPack(CardPackType type) {
    if (type == CardPackType::Starter) return GetPossibleCardsInPack(type);
    std::array<std::vector<Card>, 5> cards;
    for (int card = firstInPacks; card <= lastInPacks; card++)
        cards[std::size_t(GetCardConfig(Card(card)).cardRarity)].push_back(Card(card));
    const Pack& pack = packs[std::size_t(type)];
    std::vector<CollectionCardData> rolled;
    for (int i = 0; i < pack.cards; i++) {
        int roll = Random::Range(0, std::accumulate(pack.weights.begin(), pack.weights.end(), 0));
        std::size_t rarity = 0;
        while (roll >= pack.weights[rarity]) roll -= pack.weights[rarity++];
        const auto& equals = cards[rarity];
        if (equals.empty()) continue;
        const bool isGolden = pack.golden > 0 && Random::Value() <= pack.golden;
        rolled.push_back({isGolden ? CardVariant::Golden : CardVariant::None, 1,
                          equals[std::size_t(Random::Range(0, int(equals.size())))]});
    }
    return rolled;
}

std::vector<CollectionCardData> CardConfigData::GetPossibleCardsInPack(CardPackType pack) {
    std::vector<CollectionCardData> cards;
    if (pack == CardPackType::Starter)
        for (int card = 1; IsStarterCard(Card(card)); card++) cards.push_back({CardVariant::None, 2, Card(card)});
    if (pack == CardPackType::Basic)
        for (int card = firstInPacks; card <= lastInPacks; card++) {
            cards.push_back({CardVariant::None, cardsInBasicPack, Card(card)});
            cards.push_back({CardVariant::Golden, 1, Card(card)});
        }
    return cards;
}

CardPackType CardConfigData::GetCardPackTypeByBlockType(BlockType type) {
    const bool isPack = type >= BlockType::CardPackBasic && type <= BlockType::CardPackGoldenLegendaryOne;
    return isPack ? CardPackType(int(type) - int(BlockType::CardPackBasic) + 1) : CardPackType::None;
}
