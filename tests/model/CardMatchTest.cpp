// Matches of the card game: what cards are worth, who may play what, and that nobody's table goes astray.
#include <gmock/gmock.h>

#include "base/Random.h"
#include "model/config/csv/Tables.h"
#include "model/data/CardConfigData.h"
#include "model/data/CardDealer.h"

using testing::ElementsAre;
using testing::IsEmpty;
using Status = MultiplayerCardGameStatus;
using Type = MultiplayerMinigameType;

namespace {
constexpr CollectionCardData Of(int card, int count = 1) {
    return {CardVariant::None, std::uint8_t(count), Card(card)};
}

// Cards 1 to 9 are characters, card by card with the same number on all sides; then come those that a test needs.
class CardMatch : public testing::Test {
protected:
    void SetUp() override {
        CardConfigData::Init();
        for (int i = 1; i < 10; i++) Make(i, {.cardType = CardType::Character}, {i, i, i, i});
    }
    void TearDown() override { ConfigData::InitConfigData(); }
    static void Make(int card, CardConfig config, CardElements elements = {}) {
        config.cardFire = elements[0], config.cardAir = elements[1];
        config.cardWater = elements[2], config.cardEarth = elements[3];
        CardConfigData::SetCardConfig(Card(card), config);
    }
    static Status::Move Character(int player, int card, int slot) {
        return {player, CardType::Character, Of(card), slot};
    }
};
}  // namespace

// The cards lie turned towards their owners, so the same place is fought over with other sides.
TEST_F(CardMatch, TheSidesThatTouchFight) {
    Make(20, {.cardType = CardType::Character}, {9, 1, 1, 1});
    for (const auto& [mover, won] : {std::pair{0, 1}, {1, 7}}) {
        Status status(Type::CardGameBasic, {"ann", "ben"}, mover, 0);
        for (const int slot : {1, 3, 5, 7}) status.board[std::size_t(slot)] = {1 - mover, Of(5)};
        EXPECT_THAT(*status.Add(Character(mover, 20, 4)), ElementsAre(won));
    }
    // A tie goes to the one who moves; nobody fights round the edge, or against himself.
    Status status(Type::CardGameAdvanced, {"ann", "ben"}, 0, 0);
    for (const int slot : {3, 5, 9}) status.board[std::size_t(slot)] = {1, Of(5)};
    EXPECT_THAT(*status.Add(Character(0, 5, 4)), testing::UnorderedElementsAre(3, 9));
    EXPECT_EQ(status.board[5].owner, 1);
}

TEST_F(CardMatch, CardsInPlayChangeNumbers) {
    using enum ActionCardRules;
    const auto action = [](ActionCardRules rule, int x1) {
        CardConfig config{.cardType = CardType::Action, .actionCardRules = rule};
        config.effectOrActionCardX1Value = x1;
        return config;
    };
    const auto effect = [](EffectCardRules rule) {
        return CardConfig{.cardType = CardType::Effect, .effectCardRules = rule};
    };
    Make(10, {.cardType = CardType::Character, .cardCharacterSide = CardCharacterSide::Hero}, {6, 5, 1, 0});
    Make(11, {.cardType = CardType::Character, .cardCharacterSide = CardCharacterSide::Hero}, {5, 5, 1, 0});
    Make(20, effect(EffectCardRules::BonusIsOnlyValidOnYourOwnTurn), {2, 0, 0, 0});
    Make(21, effect(EffectCardRules::None), {2, 0, 0, 0});
    Make(30, action(ThisTurnOpponentEffectCardHasNoBonusOrAdditionalEffectDrawX1Cards, 1));
    Make(31, action(UntilYourNextTurnOpponentEffectCardHasNoAdditionalEffect, 0));
    Make(32, action(UntilYourNextTurnYourAlliedHeroesGetX1ToAllStats, 2));
    Make(33, action(ThisTurnOpponentAlliesGetX1ToTheirHighestBaseValue, 4));
    Make(34, action(ThisTurnOpponentAlliesGetX1ToAllStats, -9));
    Make(35, action(ThisTurnYourAlliesGetX1FireDrawX2Cards, 3));

    struct Case {
        const char* what;
        int card, owner;
        CardsInPlay inPlay;
        CardElements expected;
    };
    const Card none = Card::None;
    const Case cases[] = {
        {"a bonus in the own turn", 10, 0, {0, {Card(20), none}, none, none}, {8, 5, 1, 0}},
        {"not in the other's", 10, 0, {1, {Card(20), none}, none, none}, {6, 5, 1, 0}},
        {"no bonus at all", 10, 0, {1, {Card(21), none}, Card(30), none}, {6, 5, 1, 0}},
        {"the silencer's own one stays", 10, 1, {1, {none, Card(21)}, Card(30), none}, {8, 5, 1, 0}},
        {"what has nothing to add can't be silenced", 10, 0, {1, {Card(21), none}, Card(31), none}, {8, 5, 1, 0}},
        {"silenced in the turn after, too", 10, 0, {0, {Card(20), none}, none, Card(31)}, {6, 5, 1, 0}},
        {"heroes until the next turn", 10, 0, {1, {}, none, Card(32)}, {8, 7, 3, 2}},
        {"a turn's card is over with it", 10, 0, {1, {}, none, Card(35)}, {6, 5, 1, 0}},
        {"the highest", 10, 0, {1, {}, Card(33), none}, {10, 5, 1, 0}},
        {"none is the highest", 11, 0, {1, {}, Card(33), none}, {5, 5, 1, 0}},
        {"never below nothing", 10, 0, {1, {}, Card(34), none}, {0, 0, 0, 0}},
        {"one element", 10, 1, {1, {}, Card(35), none}, {9, 5, 1, 0}},
    };
    for (const Case& each : cases)
        EXPECT_EQ(CardConfigData::GetCardElements(Card(each.card), each.owner, each.inPlay), each.expected)
            << each.what;
}

TEST_F(CardMatch, RulesSayWhatMayBePlayed) {
    using enum ActionCardRules;
    const auto makeAction = [](int card, ActionCardRules rule, int x1 = 0) {
        CardConfig config{.cardType = CardType::Action, .actionCardRules = rule};
        config.effectOrActionCardX1Value = x1;
        Make(card, config);
    };
    makeAction(20, ThisTurnYouMayPlayX1AdditionalCharacterCardsFromYourHand, 1);
    makeAction(21, NextTurnOpponentMayNotPlayAnyActionOrEffectCards);
    makeAction(22, NextTurnOpponentHasToPlayCharacterCardNextToVillainDrawCard);
    makeAction(23, RemoveOpponentEffectCardAndPutItOnOwnersDiscardPile);
    makeAction(24, NextTurnOpponentMayNotPlayCharacterCard);
    Make(30, {.cardType = CardType::Effect});
    Make(31, {.cardType = CardType::Character, .cardCharacterSide = CardCharacterSide::Villain});
    const auto action = [](int player, int card) { return Status::Move{player, CardType::Action, Of(card)}; };

    Status status(Type::CardGameAdvanced, {"ann", "ben"}, 0, 0);
    EXPECT_FALSE(status.Add(Character(1, 1, 0)));  // not his turn
    EXPECT_FALSE(status.Add({0, CardType::Character, Of(20), 3}));
    EXPECT_TRUE(status.Add({0, CardType::Effect, Of(30)}));
    EXPECT_FALSE(status.Add(action(0, 20)));  // one, and first
    EXPECT_TRUE(status.Add(Character(0, 31, 0)));
    EXPECT_FALSE(status.Add(Character(0, 1, 1)));
    status.EndTurn();
    EXPECT_TRUE(status.Add(action(1, 23)));
    EXPECT_EQ(status.sides[0].effect, CollectionCardData());
    EXPECT_THAT(status.sides[0].pile, ElementsAre(Of(30)));
    status.EndTurn();
    EXPECT_TRUE(status.Add(action(0, 20)));
    EXPECT_TRUE(status.Add(Character(0, 1, 14)));
    EXPECT_TRUE(status.Add(Character(0, 1, 13)));
    EXPECT_FALSE(status.Add(Character(0, 1, 12)));
    status.EndTurn();
    EXPECT_TRUE(status.Add(action(1, 22)));
    status.EndTurn();
    EXPECT_FALSE(status.CanPlaceCharacter(12));
    EXPECT_TRUE(status.CanPlaceCharacter(5));  // beside the villain
    EXPECT_TRUE(status.Add(action(0, 21)));
    status.EndTurn();
    EXPECT_FALSE(status.CanPlayActionOrEffect());
    EXPECT_TRUE(status.CanPlayCharacter());
    status.EndTurn();
    EXPECT_TRUE(status.Add(action(0, 24)));
    status.EndTurn();
    EXPECT_FALSE(status.CanPlayCharacter());
}

// Each client has a status of its own, and so has the server. They see the same moves, as messages carry them.
TEST(CardMatches, AllSeeTheSameTable) {
    ConfigData::InitConfigData();
    Random::Seed(41);
    const int matches = std::getenv("CARD_MATCHES") ? std::atoi(std::getenv("CARD_MATCHES")) : 200;
    std::set<int> actions, effects, playable;
    std::vector<CollectionCardData> characters, all;
    for (int card = 1; card < int(Card::END_OF_ENUM); card++) {
        const CardConfig& config = CardConfigData::GetCardConfig(Card(card));
        (config.cardType == CardType::Character ? characters : all).push_back(Of(card));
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
                        EXPECT_EQ(view.sides[player].effect, CollectionCardData());  // the move did that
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
    std::printf("the starter has won %d of %d\n", starterWins, matches);
    EXPECT_GT(starterWins, matches / 3);
}

TEST(CardMatches, AMoveThatCantBeReadIsNone) {
    ConfigData::InitConfigData();
    const Status status(Type::CardGameBasic, {"ann", "ben"}, 0, 1);
    const auto read = [&](const std::vector<std::int32_t>& numbers) {
        BSONObject document;
        document.Add("i", numbers);
        return status.ReadMove(document, 0);
    };
    EXPECT_EQ(read({1, 1 << 16, 0}).slot, 8);  // seen from the other side
    EXPECT_EQ(read({1, 1 << 16, 9}).slot, -1);
    EXPECT_EQ(read({1, 1 << 16}).slot, -1);
    EXPECT_EQ(read({7, 1 << 16, 0}).type, CardType::None);
    EXPECT_EQ(read({1}).type, CardType::None);
    EXPECT_EQ(status.ReadMove("nonsense", 0).type, CardType::None);
    EXPECT_FALSE(status.CanPlay(read({1, 999 << 16, 0})));
}
