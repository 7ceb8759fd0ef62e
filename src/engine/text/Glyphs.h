// The fonts, and the letters drawn from them so far. Letters have pages of their own in the atlas, and are drawn once
// for each height in screen pixels. All fonts here are pixel fonts: the edges of letters are moved to whole screen
// pixels, so that they are sharp at any size, and regular at multiples of 16 pixels.
#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "base/Vectors.h"

namespace Glyphs {
struct Shaped {
    int font = 0;
    std::uint32_t glyph = 0;
    std::size_t character = 0;        // the first one that it represents, as an index in the whole text
    float advance = 0, x = 0, y = 0;  // in pixels of the font, which has 16 to a letter's size
};

int FontOf(char32_t character);      // the first that has it
bool IsJoining(char32_t character);  // belongs to the character before it, whatever font has it
// Appends the glyphs of the `count` characters from `first` on, in order from left to right.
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
    Rect part;       // on that page; empty if there is nothing to see
    Vector2 corner;  // its lower left one, in screen pixels from the letter's place on the line
};
// The letter stays valid until Generation changes.
const Letter& Find(const Look& look);
int Generation();
}  // namespace Glyphs
