// What chases the players in a run: a saw in a race, a fire in a tower. Its position follows from the server's clock,
// so that everybody sees the same, and a stalled client gives no advantage.
#pragma once
#include <span>

#include "base/Time.h"

// Speeds up from rest for a while, then keeps its speed. In tiles and seconds.
struct Chase {
    DateTime start = DateTime::MaxValue();
    float speed = 0, entranceSpeed = 0, entranceSeconds = 0;  // entranceSpeed is the average until then

    // From a run's message: how long the entrance takes, in milliseconds, and both speeds in hundredths.
    static Chase Told(DateTime start, std::span<const std::int64_t> pace);
    float WayAt(DateTime now) const;
};
