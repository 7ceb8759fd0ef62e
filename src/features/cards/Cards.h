#pragma once
#include <optional>
#include <string>
#include <vector>

#include "base/Vectors.h"
#include "client/looks/RequestBubble.h"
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
    static void DustGained(int amount);
    static bool IsMatchmaking();                  // it looks for an opponent
    static void MatchmakingStarted(int seconds);  // the time that it usually takes
    static void MatchmakingEnded();               // a match begins
    static void MatchmakingFailed(const std::string& reasonKey);
    static void RatingChanged();
};

class MultiplayerMinigameBubble : public RequestBubble {
public:
    static MultiplayerMinigameBubble* GetAvailable();
    void Accept() override;
    void TimeIsUp() override;
};

namespace MultiplayerMinigameUtility {
void ClearMultiplayerMinigameUIVariables(bool clearOpponentUIData);
bool DoesLocalPlayerRequireCardGameIcon();
// The server lets the player go, but a match of the season is played to its end before. False when there is none.
bool KeepsPlayerInWorld();
}  // namespace MultiplayerMinigameUtility

// What the server says while two players settle on a match; the match itself begins in CardMatch.h.
namespace CardChallenges {
struct Terms {  // -1 for what stays as it is
    MultiplayerMinigameType type = MultiplayerMinigameType::None;
    int wager = -1, houseCut = -1;                      // in byte coins, in percent
    std::vector<std::int32_t> wagers, opponentsWagers;  // that each can pay
};
void Received(const std::string& from);
void Answered(const std::string& by, bool isPossible, const Terms& terms);
void Accepted(const std::string& by, bool isPossible,
              const Terms& terms);  // "by" the player himself: he learns the terms
void Changed(const Terms& terms);
void Cancelled(const std::string& by);
void GameRequested(const std::string& by, const Terms& terms);  // the challenger is ready
void GameRequestAnswered(const std::string& by, bool isPossible, const Terms& terms);
void Forget();  // the match begins, or the server has called it off

// --- For those who meet others
bool CanChallenge();  // the player has a deck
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
