#include "base/Random.h"

#include <random>

namespace {
std::uint64_t& State() {
    thread_local std::uint64_t state = std::random_device{}() * 0x100000001ull + std::random_device{}();
    return state;
}

std::uint64_t Next() {  // splitmix64
    std::uint64_t z = State() += 0x9E3779B97F4A7C15u;
    z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9u;
    z = (z ^ z >> 27) * 0x94D049BB133111EBu;
    return z ^ z >> 31;
}
}  // namespace

void Random::Seed(std::uint64_t seed) { State() = seed; }

int Random::Range(int from, int below) {
    if (below <= from) return from;
    const std::uint64_t width = std::uint64_t(std::int64_t(below) - from);
    return int(from + std::int64_t((Next() >> 32) * width >> 32));
}

float Random::Range(float from, float to) { return from + (to - from) * Value(); }

float Random::Value() { return float(Next() >> 40) / float((1 << 24) - 1); }
