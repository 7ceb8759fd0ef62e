// Reports what fingers do on it. A finger belongs to the topmost touch target that it comes down on; each of its events
// goes to the first node from there upward that listens for its kind. For presses next to a button see Thumbs.h.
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
    Event down, up;  // `up` goes to the same area as `down`, wherever the finger ends
    Event click;     // released on the same node, unless another area has taken the finger for a drag
    Event beginDrag, drag, endDrag;
    Signal<float> wheel;  // notches, while the pointer is over it
};

namespace Pointers {
// The touch targets under a point, topmost first.
std::vector<Node*> WhatLiesUnder(Vector2 screenPoint);
// Whether the interface has this finger or, if it isn't down, would get it at the pointer's position.
bool IsOnInterface(int finger);

void Update();  // called by the engine, before the updates
}  // namespace Pointers
