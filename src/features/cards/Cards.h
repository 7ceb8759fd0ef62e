// Battle cards: the collection, decks and packs, challenges and seasons, and the match itself.
#pragma once
#include <optional>
#include <string>

#include "base/Vectors.h"
#include "model/config/CardGameTypes.h"

enum class CardDeckType : std::int32_t;

// The screen of the player's cards, as other features see it.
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
    static bool IsMatchmaking();  // looking for an opponent
};

namespace MultiplayerMinigameUtility {
bool DoesLocalPlayerRequireCardGameIcon();
// During a match of the season, postpones leaving the world until the match is over. False if there is none.
bool KeepsPlayerInWorld();
}  // namespace MultiplayerMinigameUtility

// Challenges between players in the same world.
namespace CardChallenges {
bool CanChallenge(const std::string& playerId);  // both have a deck for the same game
void Challenge(const std::string& playerId);
void RefuseAll();  // all received challenges
}  // namespace CardChallenges

// Simulated matches, for scripts and screenshots.
namespace CardRehearsal {
std::string State();               // none, waiting, running, turn (the player's own), won or lost
std::optional<Vector2> NextTap();  // where to tap to go on playing; empty if there is nothing to do
// A match well played by both sides, with that many characters on the table and full hands; or its end, if there is a
// winner.
enum class Winner { Nobody, Player, Opponent };
void Show(MultiplayerMinigameType type, int characters, Winner winner = Winner::Nobody);
void ShowChallenge();              // as the challenged player sees it; to be called before the popup opens
void ShowValues();                 // a form that shows how cards in play change numbers
void ShowDeck(CardDeckType deck);  // the player's, as a list; the next call replaces it
}  // namespace CardRehearsal
