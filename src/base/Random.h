// The program's random numbers. Tests set the seed.
#pragma once
#include <cstdint>

namespace Random {
void Seed(std::uint64_t seed);
int Range(int from, int below);     // `from` if the range is empty
float Range(float from, float to);  // both ends included
float Value();                      // 0 to 1
}  // namespace Random
