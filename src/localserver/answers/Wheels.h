#pragma once
#include "model/data/RoulettePrizes.h"

class Session;

// One turn of a wheel for a token: draws the prize, books it and answers. The client takes the token out of its own
// inventory when it asks, and puts it back when it is refused.
void SpinWheel(Session& session, const BSONObject& request, RollRoulettePrize::PrizePoolType pool, BlockType token);
