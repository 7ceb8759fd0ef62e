// Hears what fingers do on it. A finger belongs to the topmost touch target that it comes down on; each of its events
// goes to the first node from there upward that listens for that kind. For presses beside a button see Thumbs.h.
#pragma once
#include "base/Signal.h"
#include "engine/ui/Rectangle.h"

struct PointerEvent {
    int finger = 0;
    Vector2 position, moved;  // on the screen; `moved` since the last event
    float heldFor = 0;        // seconds since it came down
};

class TouchArea : public Component {
public:
    using Event = Signal<const PointerEvent&>;
    Event down, up;  // `up` comes to where `down` went, wherever the finger ends
    Event click;     // up again on the same node, and no one else has taken the finger for a drag
    Event beginDrag, drag, endDrag;
    Signal<float> wheel;  // notches, while the pointer is over it
};

namespace Pointers {
// The touch targets under a point, topmost first.
std::vector<Node*> WhatLiesUnder(Vector2 screenPoint);
// Whether the interface has this finger, or, when it isn't down, would take it at its place.
bool IsOnInterface(int finger);

void Update();  // the frame's own call, before the updates
}  // namespace Pointers
