// Timed gates and buttons of a world, and damage that heals; called again and again.
#pragma once

class Room;

void RunClocks(Room& room);
