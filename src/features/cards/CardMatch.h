// The match that this client plays: a value, made anew for each one, with the opponent in it. Messages of the server
// add steps to it; the screen shows them one after the other, and only then they change the table.
#pragma once
#include <deque>
#include <memory>

#include "model/data/CardGameStatus.h"
#include "model/player/PlayerFaceData.h"

struct CardOpponent {
    std::string id, name;
    std::optional<PlayerFaceData> looks;  // nobody is shown without
    int skillLevel = -1;                  // -1 when it isn't known
    CardBacks back = CardBacks::Basic;
    bool IsComputer() const { return id == MultiplayerMinigameUtility::aiOpponent; }
};

struct CardStep {
    enum What { LayTable, FirstTurn, Draw, Discard, DiscardEffect, Move, EndTurn, Refusal, End };
    explicit CardStep(What what, int player = -1) : what(what), player(player) {}

    What what;
    int player;                               // whose it is; the winner at the end
    std::vector<CollectionCardData> cards;    // empty ones when they stay hidden
    std::vector<CollectionCardData> spilled;  // from the deck straight to the pile
    CollectionCardData cause;                 // the card that made them draw
    int causedBy = -1;
    MultiplayerCardGameStatus::Move move;
    MultiplayerMinigameExitReason reason = MultiplayerMinigameExitReason::GameOver;
};

// What a match has brought, for the end of it: what the record got, whatever the server counted.
struct CardSeasonResult {
    int ratingBefore = 0, ratingAfter = 0, streakBefore = 0, skillBefore = 0, skillAfter = 0, bonus = 0;
    int dust = 0, dustOfLeague = 0;  // for the victory; for a league that was reached for the first time
};

struct CardMatch {
    MultiplayerMinigameType type = MultiplayerMinigameType::None;
    CardOpponent opponent;
    int wager = 0;
    std::optional<MultiplayerCardGameStatus> status;  // as the screen shows it; since both are ready
    std::deque<std::shared_ptr<const CardStep>> steps;
    bool hasEnded = false;          // for the server; the last steps may still wait
    bool leavesWorldAfter = false;  // the server has asked for that meanwhile
    bool wantsOpponentRematch = false;
    const char* whyNoRematch = nullptr;  // a text's key
    int stakes = 0;                      // byte coins won, or lost
    std::optional<CardSeasonResult> season;

    int Me() const { return status ? status->viewer : 0; }
    void Add(CardStep step) { steps.push_back(std::make_shared<const CardStep>(std::move(step))); }
};

namespace CardMatches {
std::shared_ptr<CardMatch> Current();  // null when there is none

// The player has begun to look for an opponent, or changed his mind: then one who is found before the server knows is
// told that there will be no match.
void NoteSearch(bool isOn);
bool WasSearchCancelled(double secondsAgo);  // or later

void Show(std::shared_ptr<CardMatch> newMatch);  // opens the screen for it
// The same for a new one, and tells the server that this player is ready.
void Prepare(MultiplayerMinigameType type, CardOpponent opponent, int wager = 0);
CardOpponent OpponentNamed(const std::string& id);  // as the world knows him

void Leave();                                     // whatever it is in: the server hears of it, the screen closes
void Forget();                                    // without a word: the world has ended
void Drop();                                      // the same, and closes the screen: the server knows
void AskForRematch();                             // or agree to one
bool IsPlayerAvailable();                         // not trading, fishing or solving a puzzle
void Fail(MultiplayerMinigameExitReason reason);  // a notice says why there is no match
}  // namespace CardMatches
