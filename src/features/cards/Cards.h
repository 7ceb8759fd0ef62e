// Battle cards: the collection, decks and packs, challenges and seasons, and the match itself.
#pragma once
#include <optional>
#include <string>

#include "base/Vectors.h"
#include "model/config/CardGameTypes.h"

enum class CardDeckType : std::int32_t;

// The screen of the player's cards, as others see it.
struct CardCollectionUI {
    enum class CollectionView {
        OwnedCards,
        Crafting,
        CardBacks,
        BuildDeckBasic,
        BuildDeckAdvanced,
        Tournament,
        Matchmaking
    };
    static void SetCardCollectionUIValues(CollectionView view, int blackVeilLayer);
    static void DustGained();
    static bool IsMatchmaking();  // it looks for an opponent
};

namespace MultiplayerMinigameUtility {
bool DoesLocalPlayerRequireCardGameIcon();
// The server lets the player go, but a match of the season is played to its end before. False when there is none.
bool KeepsPlayerInWorld();
}  // namespace MultiplayerMinigameUtility

// The match that two who meet each other settle on.
namespace CardChallenges {
bool CanChallenge(const std::string& playerId);  // both have a deck for the same game
void Challenge(const std::string& playerId);
void RefuseAll();  // who has asked hears no
}  // namespace CardChallenges

// Matches without people, for scripts and pictures.
namespace CardRehearsal {
std::string State();               // none, waiting, running, turn (the own one), won or lost
std::optional<Vector2> NextTap();  // where a finger belongs that plays on; nothing while there is nothing to do
// A match that both have played well, with so many characters on the table and full hands; or its end, when somebody
// has won.
enum class Winner { Nobody, Player, Opponent };
void Show(MultiplayerMinigameType type, int characters, Winner winner = Winner::Nobody);
void ShowChallenge();              // what the challenged player reads, before the popup opens
void ShowValues();                 // a form that says what cards in play make of numbers
void ShowDeck(CardDeckType deck);  // the player's, as a list; the next one takes its place
}  // namespace CardRehearsal
