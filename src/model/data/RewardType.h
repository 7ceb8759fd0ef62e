#pragma once
#include <cstdint>

enum class RewardType : std::int32_t { Unknown, None, Gem, RediDore, Item, XP, VIP };
