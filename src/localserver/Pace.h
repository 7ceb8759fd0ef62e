// How often somebody may do something. What the network held up comes at once.
//     Pace blows{.seconds = 0.2, .longestDelay = 1};
//     if (!blows.Use()) return;
#pragma once
#include <algorithm>

#include "base/Time.h"

struct Pace {
    double seconds;       // between two
    double longestDelay;  // whoever did nothing for so long may do all of it now
    double next = -1e9;   // by the clock

    double SecondsSaved() const { return std::min(longestDelay, MonotonicSeconds() - next); }
    double DueIn() const { return std::max(0.0, next - MonotonicSeconds()); }
    bool Use() {  // false: not yet
        if (DueIn() > 0) return false;
        Spend(1);
        return true;
    }
    void Spend(double count) { next = std::max(next, MonotonicSeconds() - longestDelay) + count * seconds; }
};
