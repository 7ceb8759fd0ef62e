// Shared by the two nethers: the players who take part, and the feed of what others achieve.
#pragma once
#include <string>

#include "model/player/PlayerFaceData.h"

struct NetherPlayer {
    std::string id, name, clan;
    PlayerFaceData looks;
    bool isHere = false;
};

namespace Nether {
struct Event {
    const char* title;  // the key of its text
    NetherPlayer player;
    std::string reward;                 // rich text
    BlockType found = BlockType::None;  // if set, shown in place of the player's face
    bool isFight = false;               // in red: somebody has beaten an enemy, or was beaten
};
void Tell(Event event);  // in the strip next to the special button; waits while a screen is open

// Also finds players who have left, if they were looked up before.
NetherPlayer PlayerOf(const std::string& id);
void ForgetPlayers();
}  // namespace Nether
