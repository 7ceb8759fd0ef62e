#include "model/world/pets/SubtractiveRandom.h"

#include <cstdlib>
#include <stdexcept>

namespace {
std::int32_t Difference(std::int32_t a, std::int32_t b) { return std::int32_t(std::uint32_t(a) - std::uint32_t(b)); }
}  // namespace

SubtractiveRandom::SubtractiveRandom(std::int32_t seed) {
    constexpr std::int32_t first = 161803398;
    std::int32_t last = Difference(first, seed == INT32_MIN ? largest : std::abs(seed)), now = 1;
    lagged[55] = last;
    for (std::size_t i = 1; i < 55; i++) {
        const std::size_t place = 21 * i % 55;
        lagged[place] = now;
        now = Difference(last, now);
        if (now < 0) now += largest;
        last = lagged[place];
    }
    for (int round = 0; round < 4; round++)
        for (std::size_t i = 1; i < 56; i++) {
            lagged[i] = Difference(lagged[i], lagged[1 + (i + 30) % 55]);
            if (lagged[i] < 0) lagged[i] += largest;
        }
}

std::int32_t SubtractiveRandom::Step() {
    if (++next == 56) next = 1;
    if (++partner == 56) partner = 1;
    std::int32_t drawn = Difference(lagged[next], lagged[partner]);
    if (drawn == largest) drawn--;
    if (drawn < 0) drawn += largest;
    return lagged[next] = drawn;
}

std::int32_t SubtractiveRandom::Next(std::int32_t from, std::int32_t below) {
    if (from > below) throw std::out_of_range("the range is empty");
    const std::int64_t range = std::int64_t(below) - from;
    if (range <= largest) return std::int32_t(std::int64_t(NextDouble() * double(range)) + from);
    double wide = Step();
    if (Step() % 2 == 0) wide = -wide;
    return std::int32_t(std::int64_t((wide + (largest - 1.0)) / (2.0 * largest - 1) * double(range)) + from);
}
