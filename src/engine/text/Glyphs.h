// The fonts, and the letters that have been drawn from them so far. Letters stand on pages of their own in the atlas
// and are drawn once for each height in screen pixels. Every font here is a pixel font: a letter's edges are put on
// whole screen pixels, so that it is sharp at any size, and even at 16 pixels and its multiples.
#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "base/Vectors.h"

namespace Glyphs {
struct Shaped {
    int font = 0;
    std::uint32_t glyph = 0;
    std::size_t character = 0;        // the first that it stands for, counted in the whole text
    float advance = 0, x = 0, y = 0;  // in pixels of the font, 16 to its size
};

int FontOf(char32_t character);  // the first that has it
// Puts the glyphs of `run`, a part of the text that starts at `first`, behind the others, from left to right.
void Shape(int font, std::u32string_view text, std::size_t first, std::size_t count, bool rightToLeft,
           std::vector<Shaped>& result);

struct Look {
    std::uint32_t glyph = 0;
    std::uint16_t pixels = 16;  // the letter's size on the screen
    std::uint8_t font = 0;
    bool bold = false, italic = false, outline = false;
    bool operator==(const Look&) const = default;
};
struct Letter {
    int page = 0;
    Rect part;       // on that page; empty when there is nothing to see
    Vector2 corner;  // its lower left one, in screen pixels from the letter's place on the line
};
// Stays where it is until Generation changes.
const Letter& Find(const Look& look);
int Generation();
}  // namespace Glyphs
