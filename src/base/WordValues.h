// Converts words from data files. An invalid one throws a std::runtime_error that names it.
#pragma once
#include <stdexcept>
#include <string>

#include "base/EnumNames.h"
#include "base/Numbers.h"

inline float NumberIn(std::string_view word) {
    if (const auto number = ParseFloat(word)) return *number;
    throw std::runtime_error("\"" + std::string(word) + "\" is not a number");
}

template <class E>
E Known(std::string_view word) {
    if (const auto value = Named<E>(word)) return *value;
    throw std::runtime_error("\"" + std::string(word) + "\" is unknown");
}
