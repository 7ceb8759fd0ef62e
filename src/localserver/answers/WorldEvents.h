#pragma once
#include "base/Vectors.h"
#include "model/world/WorldEnums.h"

class Room;
class Session;
class World;

WorldRandomEventType ForcedEvent();  // as the server's option says, or None
// Gives the world a record of each event that can run in it. Events without one don't count as running or have music.
void PrepareForEvents(World& world);
// Everybody may break an event's blocks, wherever they are.
bool IsPutUpByEvent(const Room& room, Vector2i p);
// One more prize for an event that has already paid the player; only once.
void PayForVideo(Session& session, WorldRandomEventType event);
