#include "model/data/CardGameStatus.h"

#include <algorithm>

#include "base/Log.h"
#include "model/config/Limits.h"
#include "model/data/CardConfigData.h"
#include "model/data/CardCrafting.h"

using enum ActionCardRules;

namespace {
constexpr CardElement elements[] = {CardElement::Fire, CardElement::Air, CardElement::Water, CardElement::Earth};

const CardConfig& Of(const CollectionCardData& card) { return CardConfigData::GetCardConfig(card.cardType); }

// The side of the other player's card that points in this direction: for the viewer the card is upside down.
CardElement Opposite(CardElement direction) { return CardElement((int(direction) + 2) % 4); }

bool IsSame(const CollectionCardData& a, const CollectionCardData& b) {
    return a.cardType == b.cardType && a.variant == b.variant;
}
// Removes the card from the hand, or an unknown one if the hand isn't known.
void TakeOut(std::vector<CollectionCardData>& hand, const CollectionCardData& card) {
    auto found = std::ranges::find_if(hand, [&](const CollectionCardData& each) { return IsSame(each, card); });
    if (found == hand.end()) found = std::ranges::find(hand, Card::None, &CollectionCardData::cardType);
    if (found != hand.end()) hand.erase(found);
}
}  // namespace

MultiplayerCardGameStatus::MultiplayerCardGameStatus(MultiplayerMinigameType type, std::array<std::string, 2> players,
                                                     int starter, int viewer)
    : type(type),
      players(std::move(players)),
      starter(starter),
      viewer(viewer),
      mover(starter),
      board(std::size_t(Columns() * rows)) {
    for (Side& side : sides) side.deck = (IsBasic() ? ConfigData::basicDeck : ConfigData::advancedDeck).cards;
}

int MultiplayerCardGameStatus::IndexOf(const std::string& playerId) const {
    const auto found = std::ranges::find(players, playerId);
    return playerId.empty() || found == players.end() ? -1 : int(found - players.begin());
}
int MultiplayerCardGameStatus::Count(int player) const {
    return int(std::ranges::count(board, player, &BoardSlot::owner));
}
bool MultiplayerCardGameStatus::IsFull() const { return std::ranges::none_of(board, &BoardSlot::IsEmpty); }

int MultiplayerCardGameStatus::NeighbourOf(int slot, CardElement direction) const {
    const int columns = Columns(), column = slot % columns, row = slot / columns;
    switch (direction) {
        case CardElement::Fire: return row > 0 ? slot - columns : -1;
        case CardElement::Air: return column < columns - 1 ? slot + 1 : -1;
        case CardElement::Water: return row < rows - 1 ? slot + columns : -1;
        default: return column > 0 ? slot - 1 : -1;
    }
}

// ---------------------------------------------------------------------------------------------------- what may be done

bool MultiplayerCardGameStatus::WasPlayed(int inTurn, std::initializer_list<ActionCardRules> rules) const {
    return std::ranges::any_of(moves, [&](const Move& move) {
        return move.turn == inTurn && std::ranges::count(rules, Of(move.card).actionCardRules) > 0;
    });
}

bool MultiplayerCardGameStatus::CanPlayCharacter() const {
    int played = 0, allowed = 1;
    for (const Move& move : moves) {
        if (move.turn != turn) continue;
        played += move.type == CardType::Character;
        if (!IsBasic() && Of(move.card).actionCardRules == ThisTurnYouMayPlayX1AdditionalCharacterCardsFromYourHand)
            allowed += Of(move.card).effectOrActionCardX1Value;
    }
    return played < allowed && !WasPlayed(turn - 1, {NextTurnOpponentMayNotPlayCharacterCard});
}
bool MultiplayerCardGameStatus::CanPlayActionOrEffect() const {
    return !IsBasic() && std::ranges::count(moves, turn, &Move::turn) == 0 &&
           !WasPlayed(turn - 1, {NextTurnOpponentMayNotPlayAnyActionOrEffectCards}) &&
           !WasPlayed(turn - 2,
                      {ThisTurnYourAlliesGetX1ToAllStatsYouMayNotPlayAnyActionOrEffectCardsOnYourNextTurn,
                       OpponentMustDiscardX1RandomCardsFromHisHandYouMayNotPlayAnyActionOrEffectCardsOnYourNextTurn});
}

bool MultiplayerCardGameStatus::IsNextToVillain(int slot) const {
    return std::ranges::any_of(elements, [&](CardElement direction) {
        const int next = NeighbourOf(slot, direction);
        return next >= 0 && Of(board[std::size_t(next)].card).cardCharacterSide == CardCharacterSide::Villain;
    });
}
bool MultiplayerCardGameStatus::CanPlaceCharacter(int slot) const {
    return slot >= 0 && slot < int(board.size()) && board[std::size_t(slot)].IsEmpty() && CanPlayCharacter() &&
           (!WasPlayed(turn - 1, {NextTurnOpponentHasToPlayCharacterCardNextToVillainDrawCard}) ||
            IsNextToVillain(slot));
}

bool MultiplayerCardGameStatus::CanPlay(Card card) const {
    const CardType kind = CardConfigData::GetCardConfig(card).cardType;
    if (kind != CardType::Character) return kind != CardType::None && CanPlayActionOrEffect();
    for (int slot = 0; slot < int(board.size()); slot++)
        if (CanPlaceCharacter(slot)) return true;
    return false;
}
bool MultiplayerCardGameStatus::CanPlay(const Move& move) const {
    if (IsOver() || move.player != mover || move.type == CardType::None || Of(move.card).cardType != move.type)
        return false;
    return move.type == CardType::Character ? CanPlaceCharacter(move.slot) : move.slot == -1 && CanPlayActionOrEffect();
}

std::vector<int> MultiplayerCardGameStatus::DuelsWon(int player, const CollectionCardData& card, int slot) const {
    const Card action = ActionOf(player, turn);
    const bool winsAll =
        Of(card).cardRarity == CardRarity::Legendary &&
        CardConfigData::GetCardConfig(action).actionCardRules == ThisTurnYourLegendaryCardsAutomaticallyWin;
    std::vector<int> won;
    for (const CardElement direction : elements) {
        const int next = NeighbourOf(slot, direction);
        if (next < 0) continue;
        const BoardSlot& other = board[std::size_t(next)];
        if (other.IsEmpty() || other.owner == player) continue;
        // Cards face their owners, so the sides that touch have the same element.
        const auto touching = std::size_t(player == viewer ? direction : Opposite(direction));
        if (winsAll ||
            ElementsOf(card.cardType, player)[touching] >= ElementsOf(other.card.cardType, other.owner)[touching])
            won.push_back(next);
    }
    return won;
}

// -------------------------------------------------------------------------------------------------------- what happens

std::optional<std::vector<int>> MultiplayerCardGameStatus::Add(Move move) {
    if (!CanPlay(move)) {
        LogInfo("A card can't be played: {} {}, place {}, turn {}", int(move.card.cardType), int(move.type), move.slot,
                turn);
        return std::nullopt;
    }
    Side &own = sides[std::size_t(mover)], &other = sides[std::size_t(1 - mover)];
    std::vector<int> captured;
    TakeOut(own.hand, move.card);
    move.card.count = 1;
    if (move.type == CardType::Character) {
        captured = DuelsWon(mover, move.card, move.slot);
        board[std::size_t(move.slot)] = {mover, move.card};
        for (const int slot : captured) board[std::size_t(slot)].owner = mover;
    } else if (move.type == CardType::Effect) {
        if (own.effect.cardType != Card::None) own.pile.push_back(own.effect);
        own.effect = move.card;
    } else {
        if (Of(move.card).actionCardRules == RemoveOpponentEffectCardAndPutItOnOwnersDiscardPile)
            DiscardEffect(1 - mover, other.effect);
        own.pile.push_back(move.card);
    }
    move.turn = turn;
    moves.push_back(move);
    return captured;
}

void MultiplayerCardGameStatus::Draw(int player, const std::vector<CollectionCardData>& cards) {
    Side& side = sides[std::size_t(player)];
    side.hand.insert(side.hand.end(), cards.begin(), cards.end());
    side.deck = std::max(side.deck - int(cards.size()), 0);
}
void MultiplayerCardGameStatus::DiscardFromDeck(int player, const CollectionCardData& card) {
    Side& side = sides[std::size_t(player)];
    side.deck = std::max(side.deck - 1, 0);
    side.pile.push_back(card);
}
void MultiplayerCardGameStatus::DiscardFromHand(int player, const CollectionCardData& card) {
    Side& side = sides[std::size_t(player)];
    TakeOut(side.hand, card);
    side.pile.push_back(card);
}
bool MultiplayerCardGameStatus::DiscardEffect(int player, const CollectionCardData& card) {
    Side& side = sides[std::size_t(player)];
    if (card.cardType == Card::None || !IsSame(side.effect, card)) return false;
    side.pile.push_back(side.effect);
    side.effect = {};
    return true;
}
void MultiplayerCardGameStatus::EndTurn() {
    mover = 1 - mover;
    turn++;
}

// ------------------------------------------------------------------------------------------------------------- numbers

Card MultiplayerCardGameStatus::ActionOf(int player, int inTurn) const {
    for (std::size_t i = moves.size(); i-- > 0 && moves[i].turn >= inTurn;)
        if (moves[i].turn == inTurn && moves[i].player == player && moves[i].type == CardType::Action)
            return moves[i].card.cardType;
    return Card::None;
}
CardsInPlay MultiplayerCardGameStatus::InPlay() const {
    return {mover,
            {sides[0].effect.cardType, sides[1].effect.cardType},
            ActionOf(mover, turn),
            ActionOf(1 - mover, turn - 1)};
}
CardElements MultiplayerCardGameStatus::ElementsOf(Card card, int owner) const {
    return IsBasic() ? CardConfigData::GetCardElements(card) : CardConfigData::GetCardElements(card, owner, InPlay());
}

// ------------------------------------------------------------------------------------------------------------ messages

int MultiplayerCardGameStatus::Turned(int slot) const {
    return slot == -1 || viewer == starter ? slot : int(board.size()) - 1 - slot;
}
MultiplayerCardGameStatus::Move MultiplayerCardGameStatus::ReadMove(const BSONValue& document, int player) const {
    Move move{.player = player};
    if (document.valueType() != BSONValue::ValueType::Object || !document.ContainsKey("i")) return move;
    if (document["i"].valueType() != BSONValue::ValueType::Array) return move;
    const BSONArray numbers(document["i"]);
    const auto* packed = numbers.PackedInt32();
    if (!packed || packed->size() < 2) return move;
    const CardType kind = CardType((*packed)[0]);
    move.type = kind > CardType::None && kind < CardType::END_OF_ENUM ? kind : CardType::None;
    move.card = CardConfigData::IntToCollectionCardData((*packed)[1]);
    const bool hasSlot = packed->size() == 3 && kind != CardType::Effect;
    if (hasSlot && (*packed)[2] >= 0 && (*packed)[2] < int(board.size())) move.slot = Turned((*packed)[2]);
    return move;
}
BSONObject MultiplayerCardGameStatus::WriteMove(const Move& move) const {
    std::vector<std::int32_t> numbers{std::int32_t(move.type), CardConfigData::CollectionCardDataToInt(move.card)};
    if (move.slot != -1 && move.type != CardType::Effect) numbers.push_back(Turned(move.slot));
    BSONObject document;
    document.Add("i", numbers);
    return document;
}
