// What an item is: a block type and the way in which it is held, since one block type can be held in several ways.
#pragma once
#include <string>
#include <vector>

#include "model/config/ItemTypes.h"
#include "model/world/BlockType.h"

struct InventoryKey {
    BlockType blockType = BlockType::None;
    InventoryItemType itemType = InventoryItemType::Block;

    constexpr InventoryKey() = default;  // the none key: no item
    constexpr InventoryKey(BlockType blockType, InventoryItemType itemType)
        : blockType(blockType), itemType(itemType) {}
    explicit InventoryKey(BlockType blockType);  // held in the way that the block table says

    constexpr bool operator==(const InventoryKey&) const = default;
    static constexpr InventoryKey GetNoneBlockKey() { return {}; }
    constexpr bool IsNone() const { return *this == InventoryKey(); }
    std::string ToString() const;  // "SoilBlock Block"

    // One number, as documents and messages carry it: the way in the top 8 bits, the block type below.
    static constexpr int magicValue = 24;
    static constexpr std::int32_t InventoryKeyToInt(InventoryKey key) {
        return std::int32_t(std::uint32_t(key.itemType) << magicValue | std::uint32_t(key.blockType));
    }
    static constexpr InventoryKey IntToInventoryKey(std::int32_t value) {
        return {BlockType(value & ((1 << magicValue) - 1)), InventoryItemType(std::uint32_t(value) >> magicValue)};
    }
    static std::vector<std::int32_t> GetInventoryKeysAsIntList(const std::vector<InventoryKey>& keys);
};
template <>
struct std::hash<InventoryKey> {
    std::size_t operator()(InventoryKey key) const { return std::size_t(InventoryKey::InventoryKeyToInt(key)); }
};
