// One match of the card game as seen by one of the two players, or by the server, which sees it like the starter. All
// three apply the same moves by the same rules, so the board is never sent.
//
// A card that is played captures every card of the opponent next to it whose number on the touching side isn't higher
// (DuelsWon).
//
//     MultiplayerCardGameStatus status(type, {"ann", "ben"}, 0, 1);  // Ann begins, Ben is the viewer
//     if (const auto captured = status.Add(status.ReadMove(document, 0))) ...
#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "model/bson/BSONValue.h"
#include "model/config/CardGameTypes.h"
#include "model/data/CardValues.h"

class MultiplayerCardGameStatus {
public:
    // Players are numbered 0 and 1. Slots on the table are numbered row by row from the upper left corner, as the
    // viewer sees them.
    struct Move {
        int player = -1;
        CardType type = CardType::None;
        CollectionCardData card;  // one copy
        int slot = -1;            // only for characters
        int turn = -1;
    };
    struct BoardSlot {
        int owner = -1;
        CollectionCardData card;
        bool IsEmpty() const { return card.cardType == Card::None; }
    };
    struct Side {
        std::vector<CollectionCardData> hand;  // unknown cards are empty ones
        std::vector<CollectionCardData> pile;  // the newest last
        CollectionCardData effect;             // in play
        int deck = 0;                          // cards left
    };

    MultiplayerCardGameStatus(MultiplayerMinigameType type, std::array<std::string, 2> players, int starter,
                              int viewer);

    MultiplayerMinigameType type;
    std::array<std::string, 2> players;  // their ids
    int starter, viewer;
    int turn = 1, mover;  // turns count from 1
    int winner = -1;
    std::array<Side, 2> sides;
    std::vector<BoardSlot> board;

    bool IsBasic() const { return MultiplayerMinigameUtility::IsBasicCardGame(type); }
    int Columns() const { return IsBasic() ? 3 : 5; }
    static constexpr int rows = 3;
    int HandSize() const { return IsBasic() ? 4 : 7; }
    int FirstHandSize() const { return IsBasic() ? 4 : 5; }  // a full hand would have no room for the first draw
    bool IsOver() const { return winner >= 0; }
    int IndexOf(const std::string& playerId) const;  // -1 for anybody else
    int Count(int player) const;                     // characters that the player owns
    bool IsFull() const;

    // --- What the player whose turn it is can do
    bool CanPlayCharacter() const;
    bool CanPlaceCharacter(int slot) const;
    bool CanPlayActionOrEffect() const;  // one, and only before anything else
    bool CanPlay(Card card) const;       // somewhere
    bool CanPlay(const Move& move) const;
    std::vector<int> DuelsWon(int player, const CollectionCardData& card, int slot) const;  // returns the slots

    // --- What happens
    std::optional<std::vector<int>> Add(Move move);  // returns the slots captured; nothing if the move isn't allowed
    void Draw(int player, const std::vector<CollectionCardData>& cards);
    void DiscardFromDeck(int player, const CollectionCardData& card);
    void DiscardFromHand(int player, const CollectionCardData& card);
    bool DiscardEffect(int player, const CollectionCardData& card);  // false if it isn't in play
    void EndTurn();

    // --- Current numbers
    CardsInPlay InPlay() const;
    CardElements ElementsOf(Card card, int owner) const;

    // --- Moves in messages: {"i": [type, card, slot]}, with the starter's slots. An unreadable move has no type.
    Move ReadMove(const BSONValue& document, int player) const;
    BSONObject WriteMove(const Move& move) const;

    const std::vector<Move>& Moves() const { return moves; }

private:
    bool WasPlayed(int inTurn, std::initializer_list<ActionCardRules> rules) const;
    bool IsNextToVillain(int slot) const;
    int NeighbourOf(int slot, CardElement direction) const;  // -1 beyond the edge
    Card ActionOf(int player, int inTurn) const;
    int Turned(int slot) const;
    std::vector<Move> moves;
};
