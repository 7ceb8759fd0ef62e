// Covers tiles with few rectangles.
#pragma once
#include <algorithm>
#include <vector>

#include "base/Vectors.h"

// Calls `use(first, end)` for rectangles that together cover exactly the tiles for which `isIn(x, y)` is true; `end` is
// one beyond the last tile.
template <class IsIn, class Use>
void ForEachRectangle(Vector2i from, Vector2i to, const IsIn& isIn, const Use& use) {
    static std::vector<char> left;  // still to be covered; static to reuse its memory
    const int width = to.x - from.x, height = to.y - from.y;
    if (width <= 0 || height <= 0) return;
    left.clear();
    for (int y = from.y; y < to.y; y++)
        for (int x = from.x; x < to.x; x++) left.push_back(isIn(x, y));
    const auto at = [](int index) { return left.begin() + index; };
    for (int i = 0; i < width * height; i++) {
        if (!left[std::size_t(i)]) continue;
        const int x = i % width, y = i / width;
        const int length = int(std::find(at(i), at(i - x + width), char(false)) - at(i));
        int top = y;
        for (int row = i; top < height && std::find(at(row), at(row + length), char(false)) == at(row + length);
             row += width, top++)
            std::fill_n(at(row), length, char(false));
        use(Vector2i{from.x + x, from.y + y}, Vector2i{from.x + x + length, from.y + top});
    }
}
