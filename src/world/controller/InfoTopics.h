// What the characters in a world talk about: some topics come and go with their events, and who has none is not there.
#pragma once

class World;

namespace InfoTopics {
void Update(World& world);  // before its tiles are shown
}
