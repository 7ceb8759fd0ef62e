#include "features/cards/CardList.h"

#include <algorithm>

#include "model/data/CardCrafting.h"
#include "model/player/PlayerData.h"

using View = CardCollectionUI::CollectionView;

namespace {
bool IsListed(const PlayerData& player, const CardFilter& filter, const CollectionCardData& card) {
    const CardConfig& facts = CardConfigData::GetCardConfig(card.cardType);
    const auto isHidden = [](const auto& hidden, int number) {
        return number >= 0 && number < int(hidden.size()) && hidden[std::size_t(number)];
    };
    if (isHidden(filter.hiddenKinds, int(facts.cardType) - int(CardType::Character)) ||
        isHidden(filter.hiddenRarities, int(facts.cardRarity)))
        return false;
    const bool isGolden = card.variant == CardVariant::Golden;
    if (filter.view == View::Crafting)
        return isGolden == filter.isGolden && (isGolden || !CardConfigData::IsStarterCard(card.cardType));
    return player.GetPlayerCardAmount(card) > 0 &&
           (filter.view != View::BuildDeckBasic || facts.cardType == CardType::Character);
}
constexpr auto OrderOf(const CollectionCardData& card) { return std::pair(card.cardType, card.variant); }
}  // namespace

std::vector<CollectionCardData> ListCards(const PlayerData& player, const CardFilter& filter) {
    std::vector<CollectionCardData> cards;
    for (int number = 1; number < int(Card::END_OF_ENUM); number++)
        for (const CardVariant variant : {CardVariant::None, CardVariant::Golden})
            if (const CollectionCardData card{variant, 1, Card(number)}; IsListed(player, filter, card))
                cards.push_back(card);
    return cards;
}

CollectionCardData NextCard(const std::vector<CollectionCardData>& cards, const CollectionCardData& card, int step) {
    if (cards.empty()) return {};
    if (step > 0) {
        const auto next = std::ranges::upper_bound(cards, OrderOf(card), {}, OrderOf);
        return next == cards.end() ? cards.front() : *next;
    }
    const auto own = std::ranges::lower_bound(cards, OrderOf(card), {}, OrderOf);
    return own == cards.begin() ? cards.back() : *std::prev(own);
}
