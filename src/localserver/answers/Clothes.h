#pragma once
#include "model/bson/BSONValue.h"

class Session;

// What the world's rules forbid comes off, and the others see it. The order tells the player's client which slots to
// empty.
void TakeOffForbidden(Session& session, BSONObject& order);
