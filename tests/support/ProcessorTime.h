// How long a process ("123") or a thread ("thread-self", "self/task/124") has run on the processor, and how long it had
// to wait for it.
#pragma once
#include <fstream>
#include <string>

struct ProcessorTime {
    double worked = 0, waited = 0;  // seconds
    explicit ProcessorTime(const std::string& thread) {
        std::ifstream("/proc/" + thread + "/schedstat") >> worked >> waited;
        worked /= 1e9, waited /= 1e9;
    }
};
