// What the blocks table says about each block type: each column has a lookup function, which only reads an array.
// Before the table is read, and for numbers outside it, a lookup returns the column's default.
//     if (ConfigData::DoesBlockHaveCollider(type)) ...
#pragma once
#include <array>
#include <cstdint>

#include "base/Time.h"
#include "base/Vectors.h"
#include "model/config/ItemTypes.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

struct DropRange {
    std::int16_t from = 0, to = 0;
    bool isPercentage = false;  // then both ends are the percentage
};

namespace ConfigData {
inline bool blocksAreInited = false;  // true once the blocks table has been read

template <class T>
struct BlockColumn {
    T byDefault;
    std::array<T, blockTypeCount> rows{};

    const T& operator[](BlockType type) const {
        const auto number = std::size_t(std::uint32_t(type));
        return blocksAreInited && number < rows.size() ? rows[number] : byDefault;
    }
};

#define COLUMN(table, Type, initial, Lookup, cell, defaultsCell) \
    extern BlockColumn<Type> table;                              \
    inline Type Lookup(BlockType type) { return table[type]; }
#include "model/config/blocks/BlockColumns.def"
#undef COLUMN

inline const std::int32_t& defaultRange = range.byDefault;
inline std::int32_t GetDefaultGrowthTimeInSeconds() { return growthTimeInSeconds.byDefault; }

inline std::int16_t GetTreeDropBlockRangeMin(BlockType type) { return treeDropBlockRange[type].from; }
inline std::int16_t GetTreeDropBlockRangeMax(BlockType type) { return treeDropBlockRange[type].to; }
inline std::int16_t GetBlockDropGemRangeMin(BlockType type) { return blockDropGemRange[type].from; }
inline std::int16_t GetBlockDropGemRangeMax(BlockType type) { return blockDropGemRange[type].to; }

// By the server's clock; false before the table is read.
bool IsBlockAvailableYet(BlockType type);
// The reach of the item in hand, in tiles, in a world that allows `ruleWeaponAllowedRange`.
std::int32_t GetBlockRange(BlockType type, std::int32_t ruleWeaponAllowedRange);
// The layer of the block's shadow.
BlockSortingLayerType GetBlockShadowSortingLayerType(BlockType type);
// Whether the item matters in a fight, apart from its force against blocks and its luck.
bool HasStats(BlockType type);
void GetTreeHSLViaRef(BlockType type, std::int32_t& hue, std::int32_t& saturation, std::int32_t& lightness);
void GetSeedHSLViaRef(BlockType type, std::int32_t& hue, std::int32_t& saturation, std::int32_t& lightness);
}  // namespace ConfigData
