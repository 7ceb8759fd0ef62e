// A fixed set of block types, made at compile time from their names:
//     constexpr BlockSet soft{BlockType::Sand, BlockType::SoilBlock};
//     if (soft.Contains(type)) ...
#pragma once
#include <array>
#include <initializer_list>

#include "model/world/BlockType.h"

class BlockSet {
public:
    constexpr BlockSet(std::initializer_list<BlockType> types) {
        for (const BlockType type : types) bits[std::size_t(type) / 64] |= std::uint64_t(1) << (std::size_t(type) % 64);
    }
    constexpr bool Contains(BlockType type) const {
        const auto number = std::size_t(std::uint32_t(type));
        return number < std::size_t(blockTypeCount) && (bits[number / 64] >> (number % 64) & 1);
    }
    constexpr BlockSet operator|(const BlockSet& other) const {
        BlockSet both = *this;
        for (std::size_t i = 0; i < bits.size(); i++) both.bits[i] |= other.bits[i];
        return both;
    }

private:
    std::array<std::uint64_t, (blockTypeCount + 63) / 64> bits{};
};
