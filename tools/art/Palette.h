// The one palette of all pictures: ramps of six shades, from outline to highlight, that share their ends.
// Pixels name a ramp and a shade, so that shading and outlines never leave the palette.
#pragma once
#include <array>
#include <cstdint>
#include <string_view>

struct Color {
    std::uint8_t r = 0, g = 0, b = 0, a = 0;
    bool operator==(const Color&) const = default;
};

enum Shade { Outline, Deep, Shadow, Base, Light, Shine };

struct Ramp {
    std::array<Color, 6> shades;
};

const Ramp* FindRamp(std::string_view name);  // "stone"; null if there is none
const Ramp* MakeRamp(Color base);             // for colours that aren't in the palette, such as paints
Color Mix(Color a, Color b, float part);
