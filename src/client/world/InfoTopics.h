// What the characters in a world talk about. Some topics come and go with their events, and characters without a topic
// aren't shown.
#pragma once
#include "base/Vectors.h"

class World;

namespace InfoTopics {
void Update(World& world);  // before its tiles are shown
bool HasSomethingToSay(const World& world, Vector2i character);
}  // namespace InfoTopics
