// The kinds of cards in the card game, and the rules of action and effect cards. The numbers are used in the table of
// cards and in messages.
#pragma once
#include <cstdint>

// clang-format off
enum class CardType : std::int32_t { None, Character, Action, Effect, END_OF_ENUM };
enum class CardCharacterSide : std::int32_t { None, Hero, Villain };
enum class CardRarity : std::int32_t { Common, Uncommon, Rare, UltraRare, Legendary };
enum class CardEdition : std::int32_t { None, Starter, Standard, Exploration, Special, Halloween, END_OF_ENUM };
enum class PlayerRanks : std::int32_t { Novice, Apprentice, Amateur, Pro, Expert, Master, GrandMaster, Legend };

// X1 to X3 stand for the card's own numbers.
enum class EffectCardRules : std::int32_t {
    None, BonusIsOnlyValidOnYourOwnTurn, BonusIsOnlyValidInOpponentTurn, BonusAppliesToAlliedVillainsOnly,
    BonusAppliesToAlliedHeroesOnly, DrawX1CardsBeginningOfEachRound, DrawX1CardsWhenYouPlayNewEffectCard,
    DrawX1CardsWhenOpponentWinsDuel, DrawX1CardsOnceWhenYouPlayThis,
    DrawCardForEachAlliedCharacterCardThatHasAnyValueBelowX1,
    DrawCardForEachOpponentCharacterCardThatHasAnyValueBelowX1, DrawX1CardsFromYourDiscardPileIntoYourHand,
    ShowX1TopCardsFromYourDeck, InsteadPlayingCharacterCardOnYourTurnYouCanMoveCharacterCardInArena,
    OpponentCantDiscardYourCards, END_OF_ENUM
};
enum class ActionCardRules : std::int32_t {
    None, ThisTurnYourAlliesGetXToAllStats,
    ThisTurnYourAlliesGetX1ToAllStatsYouMayNotPlayAnyActionOrEffectCardsOnYourNextTurn,
    ThisTurnYourAlliesGetX1AirDrawX2Cards, ThisTurnYourAlliesGetX1WaterDrawX2Cards,
    ThisTurnYourAlliesGetX1FireDrawX2Cards, ThisTurnYourAlliesGetX1EarthDrawX2Cards,
    ThisTurnOpponentEffectCardHasNoBonusOrAdditionalEffectDrawX1Cards,
    UntilYourNextTurnOpponentEffectCardHasNoAdditionalEffect, ThisTurnOpponentAlliesGetX1ToAllStats,
    ThisTurnOpponentAlliesGetX1ToTheirHighestBaseValue,
    ThisTurnOpponentAlliesGetX1FireOpponentMustDiscardX2CardsFromHand,
    ThisTurnOpponentAlliesGetX1AirOpponentMustDiscardX2CardsFromHand,
    ThisTurnOpponentAlliesGetX1EarthOpponentMustDiscardX2CardsFromHand,
    UntilYourNextTurnYourAlliedHeroesGetX1ToAllStats, UntilYourNextTurnYourAlliedVillainsGetX1OnAllValues,
    UntilYourNextTurnOpponentAlliesGetX1OnAllStats, ThisTurnYourLegendaryCardsAutomaticallyWin,
    MoveX1OfOpponentAlliesX1SpaceDrawX2Cards,
    MoveX1OfOpponentAlliesX2SpaceUpOrDownOpponentMustDiscardX3CardsFromHand,
    MoveX1OfYourAlliesX2SpaceToTheLeftOrRight,
    MoveX1OfYourAlliesUpOrDownX2SpaceDrawX3RandomCardsFromYourDiscardPile, MoveX1OfYourAlliesUpToX2Spaces,
    MoveX1OfYourAlliesByX2SpaceDrawX3Cards, MoveX1CharacterCardToFreeSpaceInTheArena,
    SwitchPositionOfX1OfYourAlliesWithOpponentAlliesInArena, DiscardX1RandomCardsFromOpponentDeck,
    OpponentMustDiscardX1RandomCardsFromHisHand, OpponentMustDiscardX1RandomCardFromHisHandDrawX2Cards,
    DiscardAllOfYourHandCardsDrawX1Cards, DiscardX1CardsFromYourHandDrawX2Cards,
    OpponentMustDiscardCardFromHisHandForEachOfYourAlliedLegendaryCardInTheArena,
    RemoveX1OpponentAlliesFromArenaAndPutThoseOnOwnersDeck,
    RemoveX1OpponentAlliesFromArenaAndPutThoseOnOwnersDiscardPile,
    RemoveOpponentEffectCardAndPutItOnOwnersDiscardPile,
    RemoveX1OpponentAlliesAndX2YourAlliesFromArenaAndPutThemOnTheirOwnersDiscardPile,
    DrawX1CardsFromTopOfYourDiscardPileIntoYourHand, TurnX1OpponentAlliesIntoYourOwn,
    DrawX1CardsFromYourDeckPutX2OfTheseInYourHandShuffleRestBackInDeckInRandomPlaces,
    DrawCardForEveryOpponentAllyInArena, DrawCardForEachCharacterCardYouPlayAndEachDuelYouWinThisTurn,
    DrawX1RandomCardsFromYourDeck, DrawX1RandomCardsFromOpponentDeck, ThisTurnYouCanPlayX1MoreCardsFromYourHand,
    ThisTurnYouMayPlayX1AdditionalCharacterCardsFromYourHand, ThisTurnYouMayPlayX1AdditionalActionCardsFromYourHand,
    RemoveX1OfYourAlliesFromArenaAndPlayItAsAdditionalCharacterCard, SelectX1AllyCardsOnTheArenaToStartDuel,
    NextTurnBlockEmptySpaceOnArena, NextTurnOpponentMayNotPlayCharacterCard,
    NextTurnOpponentMayNotPlayAnyActionOrEffectCards, NextTurnOpponentHasToPlayCharacterCardNextToVillainDrawCard,
    OpponentMustDiscardX1RandomCardsFromHisHandYouMayNotPlayAnyActionOrEffectCardsOnYourNextTurn, END_OF_ENUM
};
// clang-format on
