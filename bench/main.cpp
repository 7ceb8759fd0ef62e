#include <algorithm>
#include <cstdio>
#include <ctime>
#include <fmt/format.h>

#include "base/Time.h"
#include "bench/Bench.h"

namespace {
struct Entry {
    std::string name;
    std::function<void(Stopwatch&)> run;
};
std::vector<Entry>& Entries() {
    static std::vector<Entry> entries;
    return entries;
}
}  // namespace

double ThreadSeconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

Stopwatch::Stopwatch() { Start(); }
void Stopwatch::Start() {
    laps.clear();
    last = MonotonicSeconds();
}
void Stopwatch::Lap() {
    const double now = MonotonicSeconds();
    laps.push_back(now - last);
    last = now;
}
void Stopwatch::Skip() { last = MonotonicSeconds(); }
void Stopwatch::Note(std::string text) { notes += ", " + text; }
std::string Stopwatch::Result() const {
    if (laps.empty()) return "nothing measured" + notes;
    std::vector<double> sorted = laps;
    std::sort(sorted.begin(), sorted.end());
    return fmt::format("{:8.3f} ms, slowest {:.3f} ms{}", sorted[sorted.size() / 2] * 1000, sorted.back() * 1000,
                       notes);
}

std::string Beside(const char* peer, const std::function<void()>& ours, const std::function<void()>& theirs,
                   const std::function<void()>& rest) {
    const auto cost = [](const std::function<void()>& work) {
        const double before = ThreadSeconds();
        work();
        return ThreadSeconds() - before;
    };
    double own = 1e9, others = 1e9;
    for (int round = 0; round < 100; round++) {
        own = std::min(own, cost(ours));
        others = std::min(others, cost(theirs));
        rest();
    }
    return fmt::format("{:.2f} of {}'s time", own / others, peer);
}

Benchmark::Benchmark(std::string name, std::function<void(Stopwatch&)> run) {
    Entries().push_back({std::move(name), std::move(run)});
}

int main(int count, char** arguments) {
    setvbuf(stdout, nullptr, _IOLBF, 0);  // prints each line at once, even into a file
    for (const Entry& entry : Entries()) {
        const bool wanted = count < 2 || std::any_of(arguments + 1, arguments + count, [&](const char* part) {
                                return entry.name.find(part) != std::string::npos;
                            });
        if (!wanted) continue;
        Stopwatch watch;
        entry.run(watch);
        std::printf("%-56s %s\n", entry.name.c_str(), watch.Result().c_str());
    }
}
