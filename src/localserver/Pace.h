// Limits how often somebody may do something. What the network held up may be done at once.
//     Pace blows{.seconds = 0.2, .longestDelay = 1};
//     if (!blows.Use()) return;
#pragma once
#include <algorithm>

#include "base/Time.h"

struct Pace {
    double seconds;       // between two
    double longestDelay;  // seconds of a pause that can be made up for at once
    double next = -1e9;   // when it may be done again, by MonotonicSeconds()

    double SecondsSaved() const { return std::min(longestDelay, MonotonicSeconds() - next); }
    double DueIn() const { return std::max(0.0, next - MonotonicSeconds()); }
    bool Use() {  // false: not yet
        if (DueIn() > 0) return false;
        Spend(1);
        return true;
    }
    void Spend(double count) { next = std::max(next, MonotonicSeconds() - longestDelay) + count * seconds; }
};
