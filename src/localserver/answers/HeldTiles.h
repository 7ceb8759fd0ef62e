// Tiles that are taken for as long as a player is there: seats, beds, pads under his feet, the fields of sensors. His
// client says when that begins and when it ends. Who walks off without a word, dies or is lost gives them back, too.
#pragma once
#include "base/Vectors.h"
#include "model/world/BlockType.h"

class Room;
class Session;

namespace HeldTiles {
bool FeelsPlayers(BlockType type);  // a pad or a sensor: it is on while anybody is there
bool IsHeldByAnother(const Session& session, Vector2i p);
void Hold(Session& session, Vector2i p);
// False when the tile stays as it is: somebody else is there, or he wasn't. Otherwise all hear that it is free.
bool GiveBack(Session& session, Vector2i p);
void FreeAll(Room& room);  // that was saved with players in it
}  // namespace HeldTiles
