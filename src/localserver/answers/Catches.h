// What becomes of landed fish: the lists of records, and the cups of the week. Fishing.cpp lands them.
#pragma once
#include "model/world/BlockType.h"

class Message;
class Session;

// Adds to the answer how the fish ranks. True when it counts for the player's cup: then nobody gets it.
bool RankCatch(Session& session, BlockType fish, double weight, Message& answer);

bool IsFishing(const Session& session);  // with the line in the water
