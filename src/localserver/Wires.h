// Timed gates and buttons of a world; called again and again.
#pragma once

class Room;

void RunClocks(Room& room);
