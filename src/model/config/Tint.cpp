#include "model/config/Tint.h"

#include <stdexcept>

#include "base/Numbers.h"
#include "base/Text.h"

HueSaturationBrightnessTint HueSaturationBrightnessTint::FromText(std::string_view text) {
    const std::vector<std::string> words = Split(text, ' ');
    const auto shift = [&](std::size_t i) { return i < words.size() ? ParseInt32(words[i]).value_or(0) : 127; };
    const auto decimal = [&](std::size_t i) {
        const auto value = i < words.size() ? ParseFloat(words[i]) : std::nullopt;
        if (!value)
            throw std::invalid_argument("a tint's word " + std::to_string(i + 1) + " is missing or not a number");
        return *value;
    };

    HueSaturationBrightnessTint tint{shift(0), shift(1), shift(2)};
    if (words.size() > 3) tint.tintColor = {decimal(3) / 255, decimal(4) / 255, decimal(5) / 255, decimal(6) / 255};
    if (words.size() > 7) {
        tint.baseColorMultiplier = decimal(11);
        tint.baseColor = Color::FromBytes(shift(7) & 255, shift(8) & 255, shift(9) & 255, shift(10) & 255);
    }
    return tint;
}
