// How the fog around the avatar clears in the nether, the deep nether and generated mines. A mask is centred on the
// avatar's tile, with the top row first; its entries are indexes into the opacities.
#pragma once
#include <array>
#include <cstdint>

namespace ConfigData {
inline constexpr int fogOfWarOpacityLength = 15;
inline constexpr std::array<float, 4> fogOfWarOpacityValue{0, 0.65f, 0.85f, 1};

// clang-format off
inline constexpr std::array<std::int32_t, 225> fogOfWarOpacityNetherDeepNether{
    3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3,
    3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3,
    3, 3, 3, 3, 3, 2, 2, 2, 2, 2, 3, 3, 3, 3, 3,
    3, 3, 3, 2, 2, 1, 1, 1, 1, 1, 2, 2, 3, 3, 3,
    3, 3, 2, 1, 1, 0, 0, 0, 0, 0, 1, 1, 2, 3, 3,
    3, 2, 2, 1, 0, 0, 0, 0, 0, 0, 0, 1, 2, 2, 3,
    3, 2, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 2, 3,
    3, 2, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 2, 3,
    3, 2, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 2, 3,
    3, 2, 2, 1, 0, 0, 0, 0, 0, 0, 0, 1, 2, 2, 3,
    3, 3, 2, 1, 1, 0, 0, 0, 0, 0, 1, 1, 2, 3, 3,
    3, 3, 3, 2, 2, 1, 1, 1, 1, 1, 2, 2, 3, 3, 3,
    3, 3, 3, 3, 3, 2, 2, 2, 2, 2, 3, 3, 3, 3, 3,
    3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3,
    3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3
};
inline constexpr std::array<std::int32_t, 225> fogOfWarOpacityGeneratedMine{
    3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3,
    3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3,
    3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3,
    3, 3, 3, 3, 3, 2, 2, 2, 2, 2, 3, 3, 3, 3, 3,
    3, 3, 3, 3, 2, 1, 1, 1, 1, 1, 2, 3, 3, 3, 3,
    3, 3, 3, 2, 1, 0, 0, 0, 0, 0, 1, 2, 3, 3, 3,
    3, 3, 2, 1, 0, 0, 0, 0, 0, 0, 0, 1, 2, 3, 3,
    3, 3, 2, 1, 0, 0, 0, 0, 0, 0, 0, 1, 2, 3, 3,
    3, 3, 2, 1, 0, 0, 0, 0, 0, 0, 0, 1, 2, 3, 3,
    3, 3, 3, 2, 1, 0, 0, 0, 0, 0, 1, 2, 3, 3, 3,
    3, 3, 3, 3, 2, 1, 1, 1, 1, 1, 2, 3, 3, 3, 3,
    3, 3, 3, 3, 3, 2, 2, 2, 2, 2, 3, 3, 3, 3, 3,
    3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3,
    3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3,
    3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3
};
// clang-format on
}  // namespace ConfigData
