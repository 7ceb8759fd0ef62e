// The slots of an avatar. Each shows one block type: a bare part of the body, or something worn.
#pragma once
#include <array>
#include <cstdint>

#include "world/model/BlockType.h"

enum class AnimationHotSpots : std::int32_t {
    None,
    Face,
    Eyebrows,
    Eyeballs,
    PupilLeft,
    Mouth,
    Torso,
    TopArm,
    BottomArm,
    Legs,
    Hat,
    Hair,
    Glasses,
    ContactLensLeft,
    TopEarRing,
    Magic,  // changes the look of speech bubbles
    Beard,
    Mask,
    Pants,
    Shoes,
    Neck,
    Shirt,
    TopArmSleeve,
    TopArmGlove,
    TopArmItem,  // the weapon or tool in hand
    BottomArmSleeve,
    BottomArmGlove,
    BottomArmItem,
    Back,
    PupilRight,
    ContactLensRight,
    Eyelashes,
    Tights,
    Tail,
    Mount,
    END_OF_THE_ENUM
};

// What an avatar wears, by slot; it has an entry for the end marker too, as documents do.
class HotSpots {
public:
    static constexpr int count = int(AnimationHotSpots::END_OF_THE_ENUM) + 1;

    BlockType& operator[](AnimationHotSpots slot) { return items.at(std::size_t(slot)); }
    BlockType operator[](AnimationHotSpots slot) const { return items.at(std::size_t(slot)); }
    BlockType& operator[](int slot) { return items.at(std::size_t(slot)); }
    BlockType operator[](int slot) const { return items.at(std::size_t(slot)); }
    auto begin() const { return items.begin(); }
    auto end() const { return items.end(); }
    bool operator==(const HotSpots&) const = default;

private:
    std::array<BlockType, count> items{};
};
