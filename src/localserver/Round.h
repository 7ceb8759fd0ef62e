// One turn of the server's loop, in which everybody is served.
#pragma once
#include <cstddef>

struct Round {
    double end = 0;         // of the time for those who ask for much
    std::size_t first = 0;  // of the sessions: each time another one
};
