// Whole matches with the game's own cards: everybody's view of the table must stay the same.
#include <gtest/gtest.h>

#include "base/Random.h"
#include "model/config/csv/Tables.h"
#include "model/data/CardConfigData.h"
#include "model/data/CardDealer.h"

using Status = MultiplayerCardGameStatus;
using Type = MultiplayerMinigameType;

// Each client and the server have their own status, and learn of the moves through messages.
TEST(WholeMatches, AllSeeTheSameTable) {
    ConfigData::InitConfigData();
    Random::Seed(41);
    constexpr int matches = 200;
    std::set<int> actions, effects, playable;
    std::vector<CollectionCardData> characters, all;
    for (int card = 1; card < int(Card::END_OF_ENUM); card++) {
        const CardConfig& config = CardConfigData::GetCardConfig(Card(card));
        (config.cardType == CardType::Character ? characters : all).push_back({CardVariant::None, 1, Card(card)});
        if (config.cardType == CardType::Action) playable.insert(int(config.actionCardRules));
        if (config.cardType == CardType::Effect) playable.insert(100 + int(config.effectCardRules));
    }
    int starterWins = 0;
    for (int match = 0; match < matches; match++) {
        const bool isBasic = match % 2 == 0;
        const auto makeDeck = [&] {
            CardDealer::Deck deck;
            for (int i = 0; i < (isBasic ? 20 : 30); i++) {
                const auto& from = isBasic || i < 15 ? characters : all;
                deck.push_back(from[std::size_t(Random::Range(0, int(from.size())))]);
            }
            return deck;
        };
        const int starter = Random::Range(0, 2);
        CardDealer dealer(isBasic ? Type::CardGameBasic : Type::CardGameAdvanced, {"ann", "ben"}, starter,
                          {makeDeck(), makeDeck()});
        std::array<Status, 2> views{Status(dealer.status.type, {"ann", "ben"}, starter, 0),
                                    Status(dealer.status.type, {"ann", "ben"}, starter, 1)};
        const auto show = [&](const std::vector<CardEvent>& events) {
            for (const CardEvent& event : events)
                for (Status& view : views) {
                    const auto player = std::size_t(event.player);
                    if (event.what == CardEvent::Draw) {
                        const bool isOwn = view.viewer == event.player;
                        view.Draw(event.player, isOwn ? event.cards : CardDealer::Deck(event.cards.size()));
                        for (const auto& card : event.spilled) view.DiscardFromDeck(event.player, card);
                    } else if (event.what == CardEvent::DiscardFromHand) {
                        for (const auto& card : event.cards) view.DiscardFromHand(event.player, card);
                    } else if (event.what == CardEvent::DiscardEffect) {
                        EXPECT_EQ(view.sides[player].effect, CollectionCardData());  // the move has already removed it
                    }
                }
        };
        show(dealer.DealFirstHands());
        int turns = 0;
        while (!dealer.status.IsOver()) {
            ASSERT_LT(++turns, 100);
            for (;;) {
                const Status::Move move = ChooseCardMove(dealer.status);
                if (move.type == CardType::None) break;
                const BSONObject document = dealer.status.WriteMove(move);
                const auto events = dealer.Play(dealer.status.ReadMove(document, move.player));
                ASSERT_TRUE(events);
                (move.type == CardType::Action ? actions : effects)
                    .insert(move.type == CardType::Action
                                ? int(CardConfigData::GetCardConfig(move.card.cardType).actionCardRules)
                                : 100 + int(CardConfigData::GetCardConfig(move.card.cardType).effectCardRules));
                for (Status& view : views) ASSERT_TRUE(view.Add(view.ReadMove(document, move.player)));
                show(*events);
                if (dealer.status.IsOver()) break;
                if (isBasic) break;
            }
            if (!dealer.status.IsOver()) {
                for (Status& view : views) view.EndTurn();
                show(dealer.EndTurn());
            }
            for (const Status& view : views) {
                const int size = int(view.board.size());
                for (int i = 0; i < size; i++) {
                    const auto& seen = view.board[std::size_t(view.viewer == starter ? i : size - 1 - i)];
                    ASSERT_EQ(seen.card, dealer.status.board[std::size_t(i)].card);
                    ASSERT_EQ(seen.owner, dealer.status.board[std::size_t(i)].owner);
                }
                for (std::size_t player = 0; player < 2; player++) {
                    const auto &seen = view.sides[player], &real = dealer.status.sides[player];
                    ASSERT_EQ(seen.deck, real.deck);
                    ASSERT_EQ(seen.hand.size(), real.hand.size());
                    ASSERT_EQ(seen.pile, real.pile);
                    ASSERT_EQ(seen.effect, real.effect);
                }
                ASSERT_EQ(view.sides[std::size_t(view.viewer)].hand,
                          dealer.status.sides[std::size_t(view.viewer)].hand);
            }
        }
        starterWins += dealer.status.winner == starter;
    }
    actions.insert(effects.begin(), effects.end());
    for (const int rule : playable) EXPECT_TRUE(actions.contains(rule)) << "never played: " << rule;
    EXPECT_GT(starterWins, matches / 3);
}
