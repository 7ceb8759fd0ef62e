// What a player can be told in passing, over a block, an avatar or a piece of the screen. Both sides ask for reasons by
// these names; only the client knows their texts.
#pragma once
#include <cstdint>

enum class NotificationType : std::int32_t {
#define NOTIFICATION(name, number, rule, key) name = number,
#include "model/config/Notifications.def"
#undef NOTIFICATION
    END_OF_ENUM
};
