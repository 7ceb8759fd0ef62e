// Random numbers that client and server get from the same seed: for what a pet finds, and how it passes its time.
#pragma once
#include <array>
#include <cstdint>

class SubtractiveRandom {
public:
    explicit SubtractiveRandom(std::int32_t seed);

    std::int32_t Next(std::int32_t from, std::int32_t below);  // `from` when both are equal
    double NextDouble() { return Step() * (1.0 / largest); }   // 0 up to 1

private:
    static constexpr std::int32_t largest = 2147483647;
    std::int32_t Step();

    std::array<std::int32_t, 56> lagged{};  // the first is never used
    std::size_t next = 0, partner = 21;
};
