// Small tables inside rules.
#pragma once
#include <initializer_list>
#include <utility>

#include "model/world/BlockType.h"

// The value that is listed for the type:  Pick<float>(type, {{Deflector, 9}, {DeflectorSuper, 20}}, 0)
template <class T>
constexpr T Pick(BlockType type, std::initializer_list<std::pair<BlockType, T>> rows, T otherwise) {
    for (const auto& [listed, value] : rows)
        if (listed == type) return value;
    return otherwise;
}

template <class T>
constexpr bool IsOneOf(T value, std::initializer_list<T> list) {
    for (const T each : list)
        if (each == value) return true;
    return false;
}
