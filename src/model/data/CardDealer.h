// What only the server knows of a match, and what follows from a move: it holds both decks, deals, and makes players
// draw and discard as their cards say.
#pragma once
#include "model/data/CardGameStatus.h"

// Cards that move by themselves. All see which ones left a hand, a deck or the table; who draws is the only one to see
// what.
struct CardEvent {
    enum What { Draw, DiscardFromHand, DiscardEffect, OutOfCards };
    What what;
    int player;
    std::vector<CollectionCardData> cards;
    std::vector<CollectionCardData> spilled;  // of a draw: from the deck straight to the pile
    CollectionCardData cause;                 // the card that made it happen, if one did
    int causedBy = -1;                        // the player whose card that is
};

class CardDealer {
public:
    using Move = MultiplayerCardGameStatus::Move;
    using Deck = std::vector<CollectionCardData>;  // as players keep it, with copies

    CardDealer(MultiplayerMinigameType type, std::array<std::string, 2> players, int starter,
               const std::array<Deck, 2>& decks);

    MultiplayerCardGameStatus status;  // as the starter sees it

    std::vector<CardEvent> DealFirstHands();
    // What follows from it, in this order; nothing when it can't be. The last place decides the match.
    std::optional<std::vector<CardEvent>> Play(const Move& move);
    std::vector<CardEvent> EndTurn();  // the next one draws, or has lost

private:
    CardEvent Draw(int player, int count);
    void Discard(std::vector<CardEvent>& events, int player, int count);
    void SpillDeck(std::vector<CardEvent>& events, int player, int count);
    void FollowAction(std::vector<CardEvent>& events, const CollectionCardData& card);
    void FollowEffect(std::vector<CardEvent>& events, const CollectionCardData& played, Card before);
    void FollowCharacter(std::vector<CardEvent>& events, int duelsWon);
    EffectCardRules SpeakingEffect(int player) const;  // None for one that is silenced
    int CountBelow(int player, int value) const;

    std::array<Deck, 2> decks;  // the top card last
};

// The computer: it takes what it can get. Of no type when there is nothing left to play this turn.
MultiplayerCardGameStatus::Move ChooseCardMove(const MultiplayerCardGameStatus& status);
