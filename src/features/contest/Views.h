// What the contest's screen shows, depending on the calendar, the time and the player's record.
#pragma once
#include "base/Time.h"

class PlayerData;

enum class ContestView : std::uint8_t {
    NoContest,     // the last winner, until the next contest begins
    Edit,          // an outfit to enter
    Entered,       // the player's entry
    Vote,          // one of two
    OutOfVotes,    // until tomorrow
    Won,           // the last contest's result: the player's own entry...
    OtherWon,      // ... or another one...
    OtherWonAndI,  // ... but the player has the voters' prize
    ResultWanted,  // still to be requested from the server
    WinnerWanted,
};
ContestView ChooseContestView(const PlayerData& player);
DateTime EndOfContestView(ContestView view);  // when it has to be chosen again
