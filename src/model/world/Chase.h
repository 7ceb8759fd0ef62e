// What comes after the players of a run: a saw through a race, a fire up a tower. Its place follows from the server's
// clock, so that all see it alike, and a stall gives nobody a lead.
#pragma once
#include <span>

#include "base/Time.h"

// From rest it gains speed for a while, then keeps the same. In tiles and seconds.
struct Chase {
    DateTime start = DateTime::MaxValue();
    float speed = 0, entranceSpeed = 0, entranceSeconds = 0;  // the second is the average of the entrance

    // As runs tell it: how long the entrance takes, in milliseconds, and both speeds in hundredths.
    static Chase Told(DateTime start, std::span<const std::int64_t> pace);
    float WayAt(DateTime now) const;
};
