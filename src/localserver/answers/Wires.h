#pragma once
#include <string>

#include "base/Vectors.h"

class Room;

// Sends the new state of a button, a pad or a lever along its wires, and tells everybody.
void TellTrigger(Room& room, Vector2i p, const std::string& playerId = "");
