#pragma once
#include "base/Vectors.h"
#include "model/world/WorldEnums.h"

class Room;
class Session;
class World;

WorldRandomEventType ForcedEvent();  // by the server's option; None
// Each world remembers the events that can run in it: one without a record neither counts as running nor has music.
void PrepareForEvents(World& world);
// It is there for everybody to break, wherever it stands.
bool IsPutUpByEvent(const Room& room, Vector2i p);
// One more prize of an event that has paid the player, once.
void PayForVideo(Session& session, WorldRandomEventType event);
