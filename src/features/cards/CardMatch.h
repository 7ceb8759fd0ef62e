// The match that this client plays, created anew for each one. The server's messages add steps to it; the screen shows
// them one after the other, and only then do they change the table.
#pragma once
#include <deque>
#include <memory>

#include "model/data/CardGameStatus.h"
#include "model/player/PlayerFaceData.h"

struct CardOpponent {
    std::string id, name;
    std::optional<PlayerFaceData> looks;  // if empty, nobody is shown
    int skillLevel = -1;                  // -1 if unknown
    CardBacks back = CardBacks::Basic;
    bool IsComputer() const { return id == MultiplayerMinigameUtility::aiOpponent; }
};

struct CardStep {
    enum What { LayTable, FirstTurn, Draw, Discard, DiscardEffect, Move, EndTurn, Refusal, End };
    explicit CardStep(What what, int player = -1) : what(what), player(player) {}

    What what;
    int player;                               // whose step it is; the winner if the match ends
    std::vector<CollectionCardData> cards;    // empty ones for hidden cards
    std::vector<CollectionCardData> spilled;  // from the deck straight to the pile
    CollectionCardData cause;                 // the card that made them draw
    int causedBy = -1;
    MultiplayerCardGameStatus::Move move;
    MultiplayerMinigameExitReason reason = MultiplayerMinigameExitReason::GameOver;
};

// What a match of the season has changed in the player's record, to be shown at the end.
struct CardSeasonResult {
    int ratingBefore = 0, ratingAfter = 0, streakBefore = 0, skillBefore = 0, skillAfter = 0, bonus = 0;
    int dust = 0, dustOfLeague = 0;  // for the victory; for reaching a league for the first time
};

struct CardMatch {
    MultiplayerMinigameType type = MultiplayerMinigameType::None;
    CardOpponent opponent;
    int wager = 0;
    std::optional<MultiplayerCardGameStatus> status;  // as the screen shows it; empty until both are ready
    std::deque<std::shared_ptr<const CardStep>> steps;
    bool hasEnded = false;          // on the server; the last steps may not have been shown yet
    bool leavesWorldAfter = false;  // the player has been let go in the meantime
    bool wantsOpponentRematch = false;
    const char* whyNoRematch = nullptr;  // a text's key
    int stakes = 0;                      // byte coins won, or lost
    std::optional<CardSeasonResult> season;

    int Me() const { return status ? status->viewer : 0; }
    void Add(CardStep step) { steps.push_back(std::make_shared<const CardStep>(std::move(step))); }
};

namespace CardMatches {
std::shared_ptr<CardMatch> Current();  // null if there is none

// The player has started or cancelled a search. An opponent found before the server knows that it was cancelled is told
// that there will be no match.
void NoteSearch(bool isOn);
bool WasSearchCancelled(double secondsAgo);  // or more recently

void Show(std::shared_ptr<CardMatch> newMatch);  // opens the screen for it
// Creates a match, shows it, and tells the server that this player is ready.
void Prepare(MultiplayerMinigameType type, CardOpponent opponent, int wager = 0);
CardOpponent OpponentNamed(const std::string& id);  // with looks and skill if that player is in this world

void Leave();                                     // match or search: tells the server, and closes the screen
void Forget();                                    // without telling the server, as the world has ended
void Drop();                                      // the same, and closes the screen: the server already knows
void AskForRematch();                             // or agree to one
bool IsPlayerAvailable();                         // not trading, fishing or solving a puzzle
void Fail(MultiplayerMinigameExitReason reason);  // and shows why there is no match
}  // namespace CardMatches
