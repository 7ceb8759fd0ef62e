// Identifies an item: a block type and the form in which it is held, as a block type can have several forms.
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
    explicit InventoryKey(BlockType blockType);  // in the form given by the blocks table

    constexpr bool operator==(const InventoryKey&) const = default;
    static constexpr InventoryKey GetNoneBlockKey() { return {}; }
    constexpr bool IsNone() const { return *this == InventoryKey(); }
    std::string ToString() const;  // "SoilBlock Block"

    // As one number, for documents and messages: the form in the top 8 bits, the block type below.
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
