// Thumbs are broader than many a piece that they are to press. Where one comes down on ground that hears of no press, a
// frame, a list's gap or a veil, the nearest button hears it, as far beside itself as it lacks of 7 mm.
#pragma once
#include "base/Entry.h"
#include "engine/ui/TouchArea.h"

// What lies behind the interface, such as a world. Where it has a use for a finger, none goes to a button beside it.
//     const Background ENTRY{IsWithinReach};
struct Background {
    bool (*needs)(Vector2 screenPoint);
    Entered<Background> entered{this};
};

namespace Pointers {
const TouchArea* WhoHears(Vector2 screenPoint);  // of a press there
const Node* TargetOf(int finger);  // what it came down on, or the button beside that; null for the world's fingers
}  // namespace Pointers
