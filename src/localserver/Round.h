// One turn of the server's loop, in which everybody is served.
#pragma once
struct Round {
    double end = 0;  // when Limits::timeForMuch is over
};
