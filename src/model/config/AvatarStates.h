// An avatar's directions, states of fishing and ways of dying, as messages and tables use them.
#pragma once
#include <cstdint>

// An avatar itself faces Right or Left; the other directions are for its eyes.
enum class PlayerDirection : std::int32_t {
    Center,
    Up,
    UpRight,
    Right,
    DownRight,
    Down,
    DownLeft,
    Left,
    UpLeft,
    LeftMinor,
    UpUpLeft,
    UpUpRight
};

enum class FishingState : std::int32_t {
    NoFishing,
    FishingLimbo,  // the server's answer is pending, or the catch is being shown
    WaitingFish,
    FishMiniGame
};

enum class SpecialDyingType : std::int32_t { None, Electrocuted, Frozen, Burned };
enum class SpecialDyingAnimationNames : std::int32_t { Stand, Sit };
