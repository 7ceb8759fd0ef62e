// Tiles that are taken while a player is there: seats, beds, pressure pads, the fields of sensors. The client reports
// when that begins and ends. Players also free them by walking off without a report, dying or losing the connection.
#pragma once
#include "base/Vectors.h"
#include "model/world/BlockType.h"

class Room;
class Session;

namespace HeldTiles {
bool FeelsPlayers(BlockType type);  // a pad or a sensor: it is on while anybody is there
bool IsHeldByAnother(const Session& session, Vector2i p);
void Hold(Session& session, Vector2i p);
// False if the tile stays as it is: somebody else is there, or this player wasn't. Otherwise all hear that it is free.
bool GiveBack(Session& session, Vector2i p);
void FreeAll(Room& room);  // that was saved with players in it
}  // namespace HeldTiles
