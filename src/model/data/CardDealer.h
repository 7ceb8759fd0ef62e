// The server's side of a match: it holds both decks, deals the cards, and makes players draw and discard as the played
// cards say.
#pragma once
#include "model/data/CardGameStatus.h"

// Cards that move as the consequence of something else. Everybody sees which ones leave a hand, a deck or the table;
// only the player who draws sees the cards drawn.
struct CardEvent {
    enum What { Draw, DiscardFromHand, DiscardEffect, OutOfCards };
    What what;
    int player;
    std::vector<CollectionCardData> cards;
    std::vector<CollectionCardData> spilled;  // when drawing: straight from the deck to the discard pile
    CollectionCardData cause;                 // the card that made it happen, if any
    int causedBy = -1;                        // the player whose card that is
};

class CardDealer {
public:
    using Move = MultiplayerCardGameStatus::Move;
    using Deck = std::vector<CollectionCardData>;  // as players store it, with copies

    CardDealer(MultiplayerMinigameType type, std::array<std::string, 2> players, int starter,
               const std::array<Deck, 2>& decks);

    MultiplayerCardGameStatus status;  // as the starter sees it

    std::vector<CardEvent> DealFirstHands();
    // Returns what follows from the move, in this order, or nothing if the move isn't allowed. The match ends with the
    // last free slot.
    std::optional<std::vector<CardEvent>> Play(const Move& move);
    std::vector<CardEvent> EndTurn();  // the next player draws, or loses without cards to draw

private:
    CardEvent Draw(int player, int count);
    void Discard(std::vector<CardEvent>& events, int player, int count);
    void SpillDeck(std::vector<CardEvent>& events, int player, int count);
    void FollowAction(std::vector<CardEvent>& events, const CollectionCardData& card);
    void FollowEffect(std::vector<CardEvent>& events, const CollectionCardData& played, Card before);
    void FollowCharacter(std::vector<CardEvent>& events, int duelsWon);
    EffectCardRules SpeakingEffect(int player) const;  // None if it is silenced
    int CountBelow(int player, int value) const;

    std::array<Deck, 2> decks;  // the top card last
};

// The computer player, which captures as many cards as it can. The move has no type if nothing is left to play.
MultiplayerCardGameStatus::Move ChooseCardMove(const MultiplayerCardGameStatus& status);
