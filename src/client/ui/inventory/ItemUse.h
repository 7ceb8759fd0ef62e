// What using a held item does; an item may have one use only.
//     const ItemUse ENTRY{.fits = ConfigData::IsConsumableScroll, .refuse = WhyNotRead, .act = Read};
#pragma once
#include <optional>

#include "base/Entry.h"
#include "model/world/BlockType.h"

enum class NotificationType : std::int32_t;

struct ItemUse {
    bool (*fits)(BlockType type);
    std::optional<NotificationType> (*refuse)(BlockType type) = nullptr;  // why it can't be used now
    void (*act)(BlockType type);
    bool asksFirst = true;
    Entered<ItemUse> entered{this};

    static const ItemUse* Of(BlockType type);  // null where an item has none
};
