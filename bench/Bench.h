// A measurement of the running program:
//     static const Benchmark fill{"world of 80 x 60", [](Stopwatch& watch) { ...; watch.Lap(); }};
// The program "bench" runs all, or those whose names contain its arguments.
#pragma once
#include <functional>
#include <string>
#include <vector>

class Stopwatch {
public:
    Stopwatch();
    void Start();                 // forgets what came before
    void Lap();                   // ends one more repetition
    void Skip();                  // leaves out the time since the last lap
    void Note(std::string text);  // adds a counter to the result
    std::string Result() const;   // the median and the slowest lap, and the notes

private:
    double last = 0;
    std::vector<double> laps;
    std::string notes;
};

struct Benchmark {
    Benchmark(std::string name, std::function<void(Stopwatch&)> run);
};

double ThreadSeconds();  // of CPU time, which other programs on the machine don't lengthen

// For a note: runs our work and a peer's in turn, and says what share of the peer's CPU time ours takes. The shortest
// of many rounds counts, as others may use the machine; the peer's `rest` isn't measured.
std::string Beside(
    const char* peer, const std::function<void()>& ours, const std::function<void()>& theirs,
    const std::function<void()>& rest = [] {});
