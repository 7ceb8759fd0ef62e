// How one sprite of an avatar is recoloured: shifts of hue, saturation and brightness, a tint, and a base colour for
// materials that tint by one.
#pragma once
#include <cstdint>
#include <string_view>

#include "base/Vectors.h"

struct HueSaturationBrightnessTint {
    std::int32_t hue = 0, saturation = 0, brightness = 0;  // -180 to 180, -100 to 100, -100 to 100; 0 changes nothing
    Color tintColor;
    Color baseColor = Color::black;
    float baseColorMultiplier = 1;

    // From a table's cell: "hue saturation brightness [r g b a [base r g b a strength]]", channels 0 to 255. Throws
    // std::invalid_argument when it has another number of words or an unreadable channel.
    static HueSaturationBrightnessTint FromText(std::string_view text);
    static constexpr HueSaturationBrightnessTint OnWhite(std::int32_t hue, std::int32_t saturation,
                                                         std::int32_t brightness, Color tint = {}) {
        return {hue, saturation, brightness, tint, Color::white};
    }
    // Equals no real tint: the initial value of variables that remember the last tint applied.
    static constexpr HueSaturationBrightnessTint Unset() { return {-666, -666, -666}; }

    void SetTintColor(Color color) { tintColor = color; }

    // Ignores the base colour.
    constexpr bool operator==(const HueSaturationBrightnessTint& other) const {
        return hue == other.hue && saturation == other.saturation && brightness == other.brightness &&
               tintColor == other.tintColor;
    }
};
