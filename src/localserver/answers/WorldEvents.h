#pragma once
#include "model/world/WorldEnums.h"

class Session;
class World;

// Each world remembers the events that can run in it: one without a record neither counts as running nor has music.
void PrepareForEvents(World& world);
// One more prize of an event that has paid the player, once.
void PayForVideo(Session& session, WorldRandomEventType event);
