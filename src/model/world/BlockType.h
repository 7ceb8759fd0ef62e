// What a tile, an inventory slot or an outfit holds. The list is in BlockTypes.def.
#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

enum class BlockType : std::int32_t {
#define BLOCK(name) name,
#include "model/world/BlockTypes.def"
#undef BLOCK
    END_OF_THE_ENUM
};
inline constexpr int blockTypeCount = int(BlockType::END_OF_THE_ENUM) + 1;  // tables have an entry for the end marker

constexpr bool IsBlockType(std::int64_t number) { return number >= 0 && number < int(BlockType::END_OF_THE_ENUM); }

std::string_view NameOf(BlockType type);                         // "SoilBlock"; empty if there is no such type
std::optional<BlockType> BlockTypeNamed(std::string_view name);  // ignoring case
