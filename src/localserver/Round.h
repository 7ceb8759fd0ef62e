// One turn of the server's loop, in which everybody is served.
#pragma once
struct Round {
    double end = 0;  // of the time for those who ask for much
};
