// Short notices that float over a block, an avatar or a part of the screen. Shared rules also return them as the reason
// for a refusal; only the client has their texts.
#pragma once
#include <cstdint>

enum class NotificationType : std::int32_t {
#define NOTIFICATION(name, number, rule, key) name = number,
#include "model/config/Notifications.def"
#undef NOTIFICATION
    END_OF_ENUM
};
