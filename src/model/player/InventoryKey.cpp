#include "model/player/InventoryKey.h"

#include "base/EnumNames.h"
#include "model/config/blocks/BlockTable.h"

InventoryKey::InventoryKey(BlockType blockType)
    : blockType(blockType), itemType(ConfigData::GetBlockTypeInventoryItemType(blockType)) {}

std::string InventoryKey::ToString() const {
    const auto word = [](auto value) {
        return NameOf(value).empty() ? std::to_string(int(value)) : std::string(NameOf(value));
    };
    return word(blockType) + " " + word(itemType);
}

std::vector<std::int32_t> InventoryKey::GetInventoryKeysAsIntList(const std::vector<InventoryKey>& keys) {
    std::vector<std::int32_t> values;
    for (const InventoryKey key : keys) values.push_back(InventoryKeyToInt(key));
    return values;
}
