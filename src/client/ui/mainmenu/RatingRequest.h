// Asks players who keep coming back to rate the game: after 30 starts each time, first when their account is 3 days
// old, again after 7 days, then every 12, until they rate or decline for the third time.
#pragma once
#include "base/Time.h"

namespace RatingRequest {
bool CheckRateUsMessage();  // asks if it is due; returns whether it did

bool IsDue(DateTime now, DateTime accountMade);
const char* DeclineTextKey();  // of the next asking
void NoteAsked(DateTime now);

// The two answers.
void DoRating();
void RateLater();
}  // namespace RatingRequest
