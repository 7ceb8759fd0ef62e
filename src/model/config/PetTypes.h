// Pets that live in a world.
#pragma once
#include <cstdint>

enum class AIPetType : std::int32_t { None, Dog, Cat, Slime, END_OF_ENUM };
