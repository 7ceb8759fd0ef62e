// The ways in which an item is held, used and placed.
#pragma once
#include <cstdint>

enum class InventoryItemType : std::uint8_t {
    Block,
    BlockBackground,
    Seed,
    BlockWater,
    WearableItem,
    Weapon,
    Throwable,
    Consumable,
    Shard,
    Blueprint,
    Familiar,
    FAMFood,
    BlockWiring
};
