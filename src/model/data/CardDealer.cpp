#include "model/data/CardDealer.h"

#include <algorithm>

#include "base/Random.h"
#include "model/data/CardConfigData.h"

using enum ActionCardRules;

namespace {
using Cards = std::vector<CollectionCardData>;

const CardConfig& ConfigOf(const CollectionCardData& card) { return CardConfigData::GetCardConfig(card.cardType); }

Cards Shuffled(const Cards& deck) {
    Cards cards;
    for (const CollectionCardData& entry : deck)
        for (int i = 0; i < entry.count; i++) cards.push_back({entry.variant, 1, entry.cardType});
    for (std::size_t i = cards.size(); i > 1; i--)
        std::swap(cards[i - 1], cards[std::size_t(Random::Range(0, int(i)))]);
    return cards;
}

// What an action card makes the players do, in this order. X1 and X2 are the card's own numbers.
enum class Number { None, X1, X2, All, EachLegendary, EachOpponent };
struct Consequence {
    ActionCardRules rule;
    Number ownDiscards = Number::None, othersDiscard = Number::None, othersDeckLoses = Number::None,
           draws = Number::None;
};
constexpr Consequence consequences[] = {
    {.rule = ThisTurnYourAlliesGetX1AirDrawX2Cards, .draws = Number::X2},
    {.rule = ThisTurnYourAlliesGetX1WaterDrawX2Cards, .draws = Number::X2},
    {.rule = ThisTurnYourAlliesGetX1FireDrawX2Cards, .draws = Number::X2},
    {.rule = ThisTurnYourAlliesGetX1EarthDrawX2Cards, .draws = Number::X2},
    {.rule = ThisTurnOpponentEffectCardHasNoBonusOrAdditionalEffectDrawX1Cards, .draws = Number::X1},
    {.rule = ThisTurnOpponentAlliesGetX1FireOpponentMustDiscardX2CardsFromHand, .othersDiscard = Number::X2},
    {.rule = ThisTurnOpponentAlliesGetX1AirOpponentMustDiscardX2CardsFromHand, .othersDiscard = Number::X2},
    {.rule = ThisTurnOpponentAlliesGetX1EarthOpponentMustDiscardX2CardsFromHand, .othersDiscard = Number::X2},
    {.rule = DiscardX1RandomCardsFromOpponentDeck, .othersDeckLoses = Number::X1},
    {.rule = OpponentMustDiscardX1RandomCardsFromHisHand, .othersDiscard = Number::X1},
    {.rule = OpponentMustDiscardX1RandomCardFromHisHandDrawX2Cards, .othersDiscard = Number::X1, .draws = Number::X2},
    {.rule = DiscardAllOfYourHandCardsDrawX1Cards, .ownDiscards = Number::All, .draws = Number::X1},
    {.rule = DiscardX1CardsFromYourHandDrawX2Cards, .ownDiscards = Number::X1, .draws = Number::X2},
    {.rule = OpponentMustDiscardCardFromHisHandForEachOfYourAlliedLegendaryCardInTheArena,
     .othersDiscard = Number::EachLegendary},
    {.rule = DrawX1CardsFromYourDeckPutX2OfTheseInYourHandShuffleRestBackInDeckInRandomPlaces, .draws = Number::X2},
    {.rule = DrawCardForEveryOpponentAllyInArena, .draws = Number::EachOpponent},
    {.rule = DrawX1RandomCardsFromYourDeck, .draws = Number::X1},
    {.rule = OpponentMustDiscardX1RandomCardsFromHisHandYouMayNotPlayAnyActionOrEffectCardsOnYourNextTurn,
     .othersDiscard = Number::X1},
};

int CountOf(Number number, const CollectionCardData& card, const MultiplayerCardGameStatus& status) {
    switch (number) {
        case Number::X1: return ConfigOf(card).effectOrActionCardX1Value;
        case Number::X2: return ConfigOf(card).effectOrActionCardX2Value;
        case Number::All: return int(status.sides[std::size_t(status.mover)].hand.size());
        case Number::EachLegendary:
            return int(std::ranges::count_if(status.board, [&](const MultiplayerCardGameStatus::BoardSlot& slot) {
                return slot.owner == status.mover && ConfigOf(slot.card).cardRarity == CardRarity::Legendary;
            }));
        case Number::EachOpponent: return status.Count(1 - status.mover);
        default: return 0;
    }
}
}  // namespace

CardDealer::CardDealer(MultiplayerMinigameType type, std::array<std::string, 2> players, int starter,
                       const std::array<Deck, 2>& decks)
    : status(type, std::move(players), starter, starter), decks{Shuffled(decks[0]), Shuffled(decks[1])} {
    for (std::size_t i = 0; i < 2; i++) status.sides[i].deck = int(this->decks[i].size());
}

std::vector<CardEvent> CardDealer::DealFirstHands() {
    std::vector<CardEvent> events;
    for (const int player : {status.starter, 1 - status.starter})
        events.push_back(Draw(player, status.FirstHandSize()));
    return events;
}

// --------------------------------------------------------------------------------------------------- drawing, discards

// Cards without room in the hand go to the discard pile. The basic game has none, so no more cards are drawn.
CardEvent CardDealer::Draw(int player, int count) {
    CardEvent event{CardEvent::Draw, player, {}, {}, {}, -1};
    Deck& deck = decks[std::size_t(player)];
    const auto& hand = status.sides[std::size_t(player)].hand;
    for (; count > 0 && !deck.empty(); count--) {
        const bool hasRoom = int(hand.size()) < status.HandSize();
        if (!hasRoom && status.IsBasic()) break;
        const CollectionCardData card = deck.back();
        deck.pop_back();
        if (hasRoom)
            status.Draw(player, {card});
        else
            status.DiscardFromDeck(player, card);
        (hasRoom ? event.cards : event.spilled).push_back(card);
    }
    return event;
}

void CardDealer::Discard(std::vector<CardEvent>& events, int player, int count) {
    CardEvent event{CardEvent::DiscardFromHand, player, {}, {}, {}, -1};
    const auto& hand = status.sides[std::size_t(player)].hand;
    for (; count > 0 && !hand.empty(); count--) {
        const CollectionCardData card = hand[std::size_t(Random::Range(0, int(hand.size())))];
        status.DiscardFromHand(player, card);
        event.cards.push_back(card);
    }
    if (!event.cards.empty()) events.push_back(event);
}
void CardDealer::SpillDeck(std::vector<CardEvent>& events, int player, int count) {
    CardEvent event{CardEvent::Draw, player, {}, {}, {}, -1};
    Deck& deck = decks[std::size_t(player)];
    for (; count > 0 && !deck.empty(); count--) {
        event.spilled.push_back(deck.back());
        status.DiscardFromDeck(player, deck.back());
        deck.pop_back();
    }
    if (!event.spilled.empty()) events.push_back(event);
}

// ---------------------------------------------------------------------------------------------- what cards bring about

EffectCardRules CardDealer::SpeakingEffect(int player) const {
    return CardConfigData::IsEffectSilenced(player, status.InPlay())
               ? EffectCardRules::None
               : ConfigOf(status.sides[std::size_t(player)].effect).effectCardRules;
}

int CardDealer::CountBelow(int player, int value) const {
    return int(std::ranges::count_if(status.board, [&](const MultiplayerCardGameStatus::BoardSlot& slot) {
        return slot.owner == player && std::ranges::min(status.ElementsOf(slot.card.cardType, slot.owner)) < value;
    }));
}

void CardDealer::FollowAction(std::vector<CardEvent>& events, const CollectionCardData& card) {
    const auto found = std::ranges::find(consequences, ConfigOf(card).actionCardRules, &Consequence::rule);
    if (found == std::end(consequences)) return;
    const int own = status.mover, other = 1 - own;
    const bool isProtected = SpeakingEffect(other) == EffectCardRules::OpponentCantDiscardYourCards;
    Discard(events, own, CountOf(found->ownDiscards, card, status));
    if (!isProtected) {
        Discard(events, other, CountOf(found->othersDiscard, card, status));
        SpillDeck(events, other, CountOf(found->othersDeckLoses, card, status));
    }
    events.push_back(Draw(own, CountOf(found->draws, card, status)));
}

void CardDealer::FollowEffect(std::vector<CardEvent>& events, const CollectionCardData& played, Card before) {
    const int own = status.mover;
    const bool isSilenced = CardConfigData::IsEffectSilenced(own, status.InPlay());
    if (isSilenced) return;
    const CardConfig& replaced = CardConfigData::GetCardConfig(before);
    if (replaced.effectCardRules == EffectCardRules::DrawX1CardsWhenYouPlayNewEffectCard) {
        events.push_back(Draw(own, replaced.effectOrActionCardX1Value));
        events.back().cause = {CardVariant::None, 1, before};
    }
    const int x1 = ConfigOf(played).effectOrActionCardX1Value;
    switch (ConfigOf(played).effectCardRules) {
        case EffectCardRules::DrawX1CardsOnceWhenYouPlayThis: return events.push_back(Draw(own, x1));
        case EffectCardRules::DrawCardForEachAlliedCharacterCardThatHasAnyValueBelowX1:
            return events.push_back(Draw(own, CountBelow(own, x1)));
        case EffectCardRules::DrawCardForEachOpponentCharacterCardThatHasAnyValueBelowX1:
            return events.push_back(Draw(own, CountBelow(1 - own, x1)));
        default: return;
    }
}

void CardDealer::FollowCharacter(std::vector<CardEvent>& events, int duelsWon) {
    const int own = status.mover, other = 1 - own;
    const Card action = status.InPlay().action;
    if (CardConfigData::GetCardConfig(action).actionCardRules ==
        DrawCardForEachCharacterCardYouPlayAndEachDuelYouWinThisTurn) {
        events.push_back(Draw(own, 1 + duelsWon));
        events.back().cause = {CardVariant::None, 1, action};
    }
    if (duelsWon > 0 && SpeakingEffect(other) == EffectCardRules::DrawX1CardsWhenOpponentWinsDuel) {
        const CollectionCardData& effect = status.sides[std::size_t(other)].effect;
        events.push_back(Draw(other, duelsWon * ConfigOf(effect).effectOrActionCardX1Value));
        events.back().cause = effect;
        events.back().causedBy = other;
    }
}

std::optional<std::vector<CardEvent>> CardDealer::Play(const Move& move) {
    if (!status.CanPlay(move)) return std::nullopt;
    const auto& hand = status.sides[std::size_t(status.mover)].hand;
    const bool isHeld = std::ranges::any_of(hand, [&](const CollectionCardData& card) {
        return card.cardType == move.card.cardType && card.variant == move.card.variant;
    });
    if (!isHeld) return std::nullopt;

    const int own = status.mover, other = 1 - own;
    const CollectionCardData ownEffect = status.sides[std::size_t(own)].effect,
                             othersEffect = status.sides[std::size_t(other)].effect;
    const auto captured = status.Add(move);
    std::vector<CardEvent> events;
    if (move.type == CardType::Character) {
        if (status.IsFull()) {
            status.winner = status.Count(own) > status.Count(other) ? own : other;
            return events;
        }
        FollowCharacter(events, int(captured->size()));
    } else if (move.type == CardType::Effect) {
        FollowEffect(events, move.card, ownEffect.cardType);
    } else {
        if (othersEffect.cardType != Card::None && status.sides[std::size_t(other)].effect.cardType == Card::None)
            events.push_back({CardEvent::DiscardEffect, other, {othersEffect}, {}, {}, -1});
        FollowAction(events, move.card);
    }
    std::erase_if(events, [](const CardEvent& event) { return event.cards.empty() && event.spilled.empty(); });
    for (CardEvent& event : events) {
        if (event.cause.cardType == Card::None) event.cause = move.card;
        if (event.causedBy < 0) event.causedBy = own;
    }
    return events;
}

std::vector<CardEvent> CardDealer::EndTurn() {
    status.EndTurn();
    const int next = status.mover;
    const bool hasRoom = int(status.sides[std::size_t(next)].hand.size()) < status.HandSize();
    if (status.IsBasic() && !hasRoom) return {};
    if (decks[std::size_t(next)].empty()) {
        status.winner = 1 - next;
        return {{CardEvent::OutOfCards, next, {}, {}, {}, -1}};
    }
    std::vector<CardEvent> events{Draw(next, 1)};
    if (SpeakingEffect(next) == EffectCardRules::DrawX1CardsBeginningOfEachRound) {
        const CollectionCardData& effect = status.sides[std::size_t(next)].effect;
        events.push_back(Draw(next, ConfigOf(effect).effectOrActionCardX1Value));
        events.back().cause = effect;
        events.back().causedBy = next;
        if (events.back().cards.empty() && events.back().spilled.empty()) events.pop_back();
    }
    return events;
}

// -------------------------------------------------------------------------------------------------------- the computer

MultiplayerCardGameStatus::Move ChooseCardMove(const MultiplayerCardGameStatus& status) {
    const int own = status.mover;
    const auto& side = status.sides[std::size_t(own)];
    MultiplayerCardGameStatus::Move best;
    int most = -1;
    for (const CollectionCardData& card : side.hand) {
        const CardType kind = ConfigOf(card).cardType;
        if (kind != CardType::Character) {
            // Prefers action and effect cards, but doesn't replace an effect that is already in play.
            const bool isWanted = kind == CardType::Action || side.effect.cardType == Card::None;
            if (isWanted && status.CanPlay(card.cardType)) return {own, kind, card};
            continue;
        }
        for (int slot = 0; slot < int(status.board.size()); slot++) {
            if (!status.CanPlaceCharacter(slot)) continue;
            const int won = int(status.DuelsWon(own, card, slot).size());
            if (won < most || (won == most && Random::Value() < 0.7f)) continue;
            most = won;
            best = {own, kind, card, slot};
        }
    }
    return best;
}
