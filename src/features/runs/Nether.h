// What the two nethers share: who takes part, and the feed of what the others achieve.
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
    BlockType found = BlockType::None;  // or the player's face
    bool isFight = false;               // who has beaten, or was: in red
};
void Tell(Event event);  // in the strip beside the special button; it waits while a screen is open

// Also of those who have left, once they were seen.
NetherPlayer PlayerOf(const std::string& id);
void ForgetPlayers();
}  // namespace Nether
