#pragma once
#include "model/bson/BSONValue.h"
#include "model/world/BlockType.h"

class Session;

// False for what the player doesn't hold, or the world he is in forbids. The others have to be told.
bool Wear(Session& session, BlockType type);
void TellSkin(const Session& session);  // to the others in the world
// What the world's rules forbid comes off, and the others see it. The order tells the player's client which slots to
// empty.
void TakeOffForbidden(Session& session, BSONObject& order);
