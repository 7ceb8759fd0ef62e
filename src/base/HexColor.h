#pragma once
#include <optional>
#include <string_view>

#include "base/Vectors.h"

// "FFE664", or "FFE66480" with alpha.
constexpr std::optional<Color> ReadHexColor(std::string_view digits) {
    if (digits.size() != 6 && digits.size() != 8) return std::nullopt;
    int bytes[4] = {0, 0, 0, 255};
    for (std::size_t i = 0; i < digits.size(); i++) {
        const char digit = digits[i];
        const int value = digit >= '0' && digit <= '9'   ? digit - '0'
                          : digit >= 'a' && digit <= 'f' ? digit - 'a' + 10
                          : digit >= 'A' && digit <= 'F' ? digit - 'A' + 10
                                                         : -1;
        if (value < 0) return std::nullopt;
        bytes[i / 2] = i % 2 ? bytes[i / 2] * 16 + value : value;
    }
    return Color::FromBytes(bytes[0], bytes[1], bytes[2], bytes[3]);
}
