#include "Slot.h"

#include <algorithm>

namespace {
constexpr int slotSize = 32;

bool IsFilled(const Picture& picture, int top, int bottom, int least = 255) {
    for (int y = top; y < bottom; y++)
        for (int x = 0; x < slotSize; x++)
            if (picture.Pixel(x, y)[3] < least) return false;
    return true;
}

bool IsEmptyBelow(const Picture& picture, int top) {
    for (int y = top; y < slotSize; y++)
        for (int x = 0; x < slotSize; x++)
            if (picture.Pixel(x, y)[3]) return false;
    return true;
}

// Mixes in white above 0, black below, in percent.
void Tint(std::uint8_t* pixel, int percent) {
    for (int i = 0; i < 3; i++) {
        const int goal = percent > 0 ? 255 : 0;
        pixel[i] = std::uint8_t(pixel[i] + (goal - pixel[i]) * std::abs(percent) / 100);
    }
}

Picture Cube(const Picture& tile) {
    Picture cube = tile;
    for (int y = 0; y < slotSize; y++)
        for (int x = 0; x < slotSize; x++) {
            std::uint8_t* pixel = cube.Pixel(x, y);
            const int lit = std::min(x, y), dark = slotSize - 1 - std::max(x, y), edge = std::min(lit, dark);
            const bool isCorner = (x == 0 || x == slotSize - 1) && (y == 0 || y == slotSize - 1);
            if (edge <= 3) Tint(pixel, edge == 0 ? -75 : lit < dark && lit == edge ? 40 : -40);
            if (isCorner) pixel[3] = 0;
        }
    return cube;
}

Picture Sheet(const Picture& tile) {
    constexpr int fold = 52, corner = 11;  // across both sides of the turned corner
    Picture sheet = tile;
    const int side = slotSize - corner;
    for (int y = 0; y < slotSize; y++)
        for (int x = 0; x < slotSize; x++) {
            std::uint8_t* pixel = sheet.Pixel(x, y);
            const int beyond = x + y - fold;
            if (beyond > 0) {
                pixel[3] = 0;
            } else if (x >= side && y >= side) {  // its back
                const bool isRim = x == side || y == side || beyond == 0;
                std::copy_n(tile.Pixel(side, side), 3, pixel), pixel[3] = 255;
                Tint(pixel, isRim ? -70 : beyond > -3 ? 30 : 62);
            } else if (std::min({x, y, slotSize - 1 - x, slotSize - 1 - y}) == 0) {
                Tint(pixel, -60);
            } else if (x >= side - 2 && y >= side - 2) {
                Tint(pixel, -30);  // in its shadow
            }
        }
    return sheet;
}

// As seen from above its left end, with a front of that height.
Picture Plank(const Picture& tile, int height) {
    constexpr int depth = 7, length = slotSize - depth - 1;
    const int top = (slotSize - height + depth) / 2;
    Picture plank(slotSize, slotSize);
    const auto put = [&](int x, int y, int fromX, int fromY, int tint) {
        std::uint8_t* pixel = plank.Pixel(x, y);
        std::copy_n(tile.Pixel(fromX, fromY), 4, pixel);
        Tint(pixel, tint);
    };
    for (int x = 0; x <= length; x++)
        for (int y = 0; y < height; y++) put(x, top + y, x, y, x == 0 || y == height - 1 ? -45 : 0);
    for (int back = 1; back <= depth; back++) {
        for (int x = 0; x <= length; x++) put(x + back, top - back, x, 1, back == depth || x == 0 ? -45 : 40);
        for (int y = 0; y < height; y++)
            put(length + back, top - back + y + 1, length, y, back == depth || y == height - 1 ? -70 : -35);
    }
    return plank;
}

Picture Lowered(const Picture& tile, int rows) {
    Picture lower(slotSize, slotSize);
    std::copy(tile.rgba.begin(), tile.rgba.end() - rows * slotSize * 4, lower.rgba.begin() + rows * slotSize * 4);
    return lower;
}

// The most frequent pixel of a square: a mean would blur lines and letters.
const std::uint8_t* MostFrequent(const Picture& picture, int left, int top, int across) {
    const std::uint8_t* best = nullptr;
    int most = 0;
    const auto at = [&](int i) {
        return picture.Pixel(std::min(left + i % across, picture.width - 1),
                             std::min(top + i / across, picture.height - 1));
    };
    for (int i = 0; i < across * across; i++) {
        int same = 0;
        for (int j = i; j < across * across; j++) same += std::equal(at(i), at(i) + 4, at(j));
        if (same > most) most = same, best = at(i);
    }
    return best;
}
}  // namespace

std::optional<Picture> Slot::Shown(const Picture& tile, bool isBehind) {
    if (tile.width != slotSize || tile.height != slotSize) return std::nullopt;
    constexpr int glass = 100;
    if (isBehind && IsFilled(tile, 0, slotSize, glass)) return Sheet(tile);
    if (IsFilled(tile, 0, slotSize)) return Cube(tile);
    constexpr int thickest = 11;
    int height = 0;
    while (height < slotSize && IsFilled(tile, height, height + 1)) height++;
    if (height >= 4 && height <= thickest && IsEmptyBelow(tile, height)) return Plank(tile, height);
    return height > 0 && IsEmptyBelow(tile, slotSize / 2) ? std::optional(Lowered(tile, slotSize / 4)) : std::nullopt;
}

Picture Slot::Piece(const Picture& whole, int across, int down, int piece) {
    constexpr int most = 3;  // pieces that fit next to each other
    const int column = piece % across, row = piece / across;
    const int columns = std::min(across, most), rows = std::min(down, most), scale = std::max(columns, rows);
    const int left = std::clamp(column - 1, 0, across - columns), top = std::clamp(row - 1, 0, down - rows);
    const int width = columns * slotSize / scale, height = rows * slotSize / scale;
    const int fromX = (slotSize - width) / 2, fromY = (slotSize - height) / 2;
    const int frameX = (column - left) * slotSize / scale, frameY = (row - top) * slotSize / scale,
              frame = slotSize / scale - 1;
    Picture shown(slotSize, slotSize);
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) {
            std::uint8_t* pixel = shown.Pixel(fromX + x, fromY + y);
            std::copy_n(MostFrequent(whole, left * slotSize + x * scale, top * slotSize + y * scale, scale), 4, pixel);
            const int inX = x - frameX, inY = y - frameY;
            if (inX < 0 || inY < 0 || inX > frame || inY > frame) {
                Tint(pixel, -20);
                continue;
            }
            if (inX == 0 || inY == 0 || inX == frame || inY == frame) std::fill_n(pixel, 4, 255);
        }
    return shown;
}
