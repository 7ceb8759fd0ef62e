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
        const std::clock_t before = std::clock();
        work();
        return double(std::clock() - before);
    };
    std::vector<double> shares;
    for (int round = 0; round < 15; round++) {
        const double own = cost(ours);
        shares.push_back(own / std::max(1.0, cost(theirs)));
        rest();
    }
    std::nth_element(shares.begin(), shares.begin() + 7, shares.end());
    return fmt::format("{:.2f} of {}'s time", shares[7], peer);
}

Benchmark::Benchmark(std::string name, std::function<void(Stopwatch&)> run) {
    Entries().push_back({std::move(name), std::move(run)});
}

int main(int count, char** arguments) {
    for (const Entry& entry : Entries()) {
        const bool wanted = count < 2 || std::any_of(arguments + 1, arguments + count, [&](const char* part) {
                                return entry.name.find(part) != std::string::npos;
                            });
        if (!wanted) continue;
        Stopwatch watch;
        entry.run(watch);
        std::printf("%-40s %s\n", entry.name.c_str(), watch.Result().c_str());
    }
}
