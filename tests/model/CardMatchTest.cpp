// The rules of the card game: how strong cards are, and who may play which.
#include <gmock/gmock.h>

#include "model/data/CardConfigData.h"
#include "model/data/CardGameStatus.h"

using testing::ElementsAre;
using Status = MultiplayerCardGameStatus;
using Type = MultiplayerMinigameType;

namespace {
constexpr CollectionCardData Of(int card, int count = 1) {
    return {CardVariant::None, std::uint8_t(count), Card(card)};
}

// Cards 1 to 9 are characters with that number on all four sides. The tests add the others that they need.
class CardMatch : public testing::Test {
protected:
    void SetUp() override {
        CardConfigData::Init();
        for (int i = 1; i < 10; i++) Make(i, {.cardType = CardType::Character}, {i, i, i, i});
    }
    void TearDown() override { CardConfigData::Init(); }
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

// Each card faces its owner, so at the same place different sides meet.
TEST_F(CardMatch, AdjacentSidesFight) {
    Make(20, {.cardType = CardType::Character}, {9, 1, 1, 1});
    for (const auto& [mover, won] : {std::pair{0, 1}, {1, 7}}) {
        Status status(Type::CardGameBasic, {"ann", "ben"}, mover, 0);
        for (const int slot : {1, 3, 5, 7}) status.board[std::size_t(slot)] = {1 - mover, Of(5)};
        EXPECT_THAT(*status.Add(Character(mover, 20, 4)), ElementsAre(won));
    }
    // A tie goes to the player who moves. Cards don't fight across the edge of the board, or against their owner's.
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
    EXPECT_FALSE(status.Add(Character(1, 1, 0)));  // not this player's turn
    EXPECT_FALSE(status.Add({0, CardType::Character, Of(20), 3}));
    EXPECT_TRUE(status.Add({0, CardType::Effect, Of(30)}));
    EXPECT_FALSE(status.Add(action(0, 20)));  // only one action card, and before the character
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
    EXPECT_TRUE(status.CanPlaceCharacter(5));  // next to the villain
    EXPECT_TRUE(status.Add(action(0, 21)));
    status.EndTurn();
    EXPECT_FALSE(status.CanPlayActionOrEffect());
    EXPECT_TRUE(status.CanPlayCharacter());
    status.EndTurn();
    EXPECT_TRUE(status.Add(action(0, 24)));
    status.EndTurn();
    EXPECT_FALSE(status.CanPlayCharacter());
}

TEST_F(CardMatch, UnreadableMovesAreRejected) {
    const Status status(Type::CardGameBasic, {"ann", "ben"}, 0, 1);
    const auto read = [&](const std::vector<std::int32_t>& numbers) {
        BSONObject document;
        document.Add("i", numbers);
        return status.ReadMove(document, 0);
    };
    EXPECT_EQ(read({1, 1 << 16, 0}).slot, 8);  // the sender sees the board from the other side
    EXPECT_EQ(read({1, 1 << 16, 9}).slot, -1);
    EXPECT_EQ(read({1, 1 << 16}).slot, -1);
    EXPECT_EQ(read({7, 1 << 16, 0}).type, CardType::None);
    EXPECT_EQ(read({1}).type, CardType::None);
    EXPECT_EQ(status.ReadMove("nonsense", 0).type, CardType::None);
    EXPECT_FALSE(status.CanPlay(read({1, 999 << 16, 0})));
}
