// Worlds that count how often each player may die.
#pragma once

class Session;

// Before the others hear of the death.
void CountDeath(Session& session);
bool HasLivesLeft(const Session& session);  // always where nobody counts
