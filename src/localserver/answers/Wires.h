#pragma once
#include <string>

#include "base/Vectors.h"

class Room;

// What a button, a pad or a lever is now: wires carry it on, and all hear of it.
void TellTrigger(Room& room, Vector2i p, const std::string& playerId = "");
