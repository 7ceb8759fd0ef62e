// What an avatar wears: one block type for each of its slots, bare parts of the body included.
#pragma once
#include <array>

#include "model/config/AvatarTypes.h"
#include "model/world/BlockType.h"

class HotSpots {
public:
    static constexpr int count = int(AnimationHotSpots::END_OF_THE_ENUM) + 1;  // documents count the end marker, too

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
