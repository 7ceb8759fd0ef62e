#pragma once
#include "model/data/RoulettePrizes.h"

class Session;

// Spins a wheel once for a token: draws the prize, gives it and answers. The client removes the token from its own
// inventory when it asks, and puts it back if it is refused.
void SpinWheel(Session& session, const BSONObject& request, RollRoulettePrize::PrizePoolType pool, BlockType token);
