// Thumbs are wider than many buttons. If one comes down on something that ignores presses, such as a frame or the gap
// in a list, the nearest button gets the press. For that, a button reaches beyond its edges by what it lacks to 7 mm.
#pragma once
#include "base/Entry.h"
#include "engine/ui/TouchArea.h"

// Something behind the interface, such as a world. Where it needs a finger itself, no button next to it gets the press.
//     const Background ENTRY{IsWithinReach};
struct Background {
    bool (*needs)(Vector2 screenPoint);
    Entered<Background> entered{this};
};

namespace Pointers {
const TouchArea* WhoHears(Vector2 screenPoint);  // the one that would get a press there
const Node* TargetOf(int finger);  // where it came down, or the button next to that; null for the world's fingers

// The seconds that players have had to see what is on the screen. During a long frame they see nothing new, so it
// counts as a short one.
double SeenTime();
// In answer to a tap: when the player began to tap quickly on that spot, which may have been this tap. Otherwise now.
double TappingSince();
}  // namespace Pointers
