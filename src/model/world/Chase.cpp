#include "model/world/Chase.h"

#include <algorithm>

Chase Chase::Told(DateTime start, std::span<const std::int64_t> pace) {
    constexpr float hundredth = 0.01f, thousandth = 0.001f;
    return {.start = start,
            .speed = float(pace[2]) * hundredth,
            .entranceSpeed = float(pace[1]) * hundredth,
            .entranceSeconds = float(pace[0]) * thousandth};
}

float Chase::WayAt(DateTime now) const {
    const float seconds = now > start ? float((now - start).TotalSeconds()) : 0;
    const float gained = std::min(seconds, entranceSeconds);
    const float entrance = entranceSeconds > 0 ? entranceSpeed * gained * gained / entranceSeconds : 0;
    return entrance + speed * (seconds - gained);
}
