// Worlds that count how often each player may die.
#pragma once

class Session;

// To be called before the others are told of the death.
void CountDeath(Session& session);
bool HasLivesLeft(const Session& session);  // always true in worlds without a counter
