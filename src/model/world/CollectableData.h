// Something to pick up: a stack of items or one gem in a world. Also used for prizes and loot.
#pragma once
#include <memory>

#include "model/bson/BSONValue.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

class InventoryItemBase;
struct InventoryKey;
enum class InventoryItemType : std::uint8_t;

struct CollectableData {
    std::int32_t id = 0;
    BlockType blockType = BlockType::None;
    InventoryItemType inventoryItemType{};
    std::shared_ptr<InventoryItemBase> inventoryData;  // for kinds that have a record
    float posX = 0, posY = 0;                          // in tiles; a tile's centre is at whole numbers
    Vector2i mapPoint;
    std::int16_t amount = 0;
    bool isGem = false;
    GemType gemType = GemType::Gem1;

    CollectableData() = default;
    CollectableData(BlockType blockType, std::int16_t amount, InventoryItemType inventoryItemType,
                    std::shared_ptr<InventoryItemBase> inventoryData = nullptr);
    explicit CollectableData(const BSONObject& document);
    BSONObject GetAsBSON() const;

    void PlaceAt(float x, float y);
    InventoryKey GetInventoryKey() const;

    // The key for the id in requests and messages.
    static constexpr const char* idKey = "CollectableID";
};
