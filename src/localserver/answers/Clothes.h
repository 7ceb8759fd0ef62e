#pragma once
#include "model/bson/BSONValue.h"
#include "model/world/BlockType.h"

class Session;

// False if the player doesn't have it, or the current world forbids it. The caller tells the others.
bool Wear(Session& session, BlockType type);
void TellSkin(const Session& session);  // to the others in the world
// Takes off what the world's rules forbid, and tells the others. `order` will tell the player's client which slots to
// empty.
void TakeOffForbidden(Session& session, BSONObject& order);
