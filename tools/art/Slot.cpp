#include "Slot.h"

#include <algorithm>

namespace {
constexpr int size = 32;

bool IsFilled(const Picture& picture, int top, int bottom) {
    for (int y = top; y < bottom; y++)
        for (int x = 0; x < size; x++)
            if (picture.Pixel(x, y)[3] != 255) return false;
    return true;
}

bool IsEmptyBelow(const Picture& picture, int top) {
    for (int y = top; y < size; y++)
        for (int x = 0; x < size; x++)
            if (picture.Pixel(x, y)[3]) return false;
    return true;
}

// To white above 0, to black below, in percent.
void Tint(std::uint8_t* pixel, int percent) {
    for (int i = 0; i < 3; i++) {
        const int goal = percent > 0 ? 255 : 0;
        pixel[i] = std::uint8_t(pixel[i] + (goal - pixel[i]) * std::abs(percent) / 100);
    }
}

Picture Cube(const Picture& tile) {
    Picture cube = tile;
    for (int y = 0; y < size; y++)
        for (int x = 0; x < size; x++) {
            std::uint8_t* pixel = cube.Pixel(x, y);
            const int lit = std::min(x, y), dark = size - 1 - std::max(x, y), edge = std::min(lit, dark);
            const bool isCorner = (x == 0 || x == size - 1) && (y == 0 || y == size - 1);
            if (edge <= 3) Tint(pixel, edge == 0 ? -75 : lit < dark && lit == edge ? 40 : -40);
            if (isCorner) pixel[3] = 0;
        }
    return cube;
}

Picture Sheet(const Picture& tile) {
    constexpr int fold = 52, corner = 11;  // across both sides of the turned corner
    Picture sheet = tile;
    const int side = size - corner;
    for (int y = 0; y < size; y++)
        for (int x = 0; x < size; x++) {
            std::uint8_t* pixel = sheet.Pixel(x, y);
            const int beyond = x + y - fold;
            if (beyond > 0) {
                pixel[3] = 0;
            } else if (x >= side && y >= side) {  // its back
                const bool isRim = x == side || y == side || beyond == 0;
                std::copy_n(tile.Pixel(side, side), 3, pixel);
                Tint(pixel, isRim ? -70 : beyond > -3 ? 30 : 62);
            } else if (std::min({x, y, size - 1 - x, size - 1 - y}) == 0) {
                Tint(pixel, -60);
            } else if (x >= side - 2 && y >= side - 2) {
                Tint(pixel, -30);  // in its shadow
            }
        }
    return sheet;
}

// Seen from above on its left end, so high is its front.
Picture Plank(const Picture& tile, int height) {
    constexpr int depth = 7, length = size - depth - 1;
    const int top = (size - height + depth) / 2;
    Picture plank(size, size);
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
    Picture lower(size, size);
    std::copy(tile.rgba.begin(), tile.rgba.end() - rows * size * 4, lower.rgba.begin() + rows * size * 4);
    return lower;
}
}  // namespace

std::optional<Picture> Slot::Shown(const Picture& tile, bool isBehind) {
    if (tile.width != size || tile.height != size) return std::nullopt;
    if (IsFilled(tile, 0, size)) return isBehind ? Sheet(tile) : Cube(tile);
    constexpr int thickest = 11;
    int height = 0;
    while (height < size && IsFilled(tile, height, height + 1)) height++;
    if (height >= 4 && height <= thickest && IsEmptyBelow(tile, height)) return Plank(tile, height);
    return height > 0 && IsEmptyBelow(tile, size / 2) ? std::optional(Lowered(tile, size / 4)) : std::nullopt;
}

Picture Slot::Piece(const Picture& whole, int across, int down, int piece) {
    constexpr int most = 3;  // of its neighbours have room beside each other
    const int column = piece % across, row = piece / across;
    const int columns = std::min(across, most), rows = std::min(down, most), scale = std::max(columns, rows);
    const int left = std::clamp(column - 1, 0, across - columns), top = std::clamp(row - 1, 0, down - rows);
    const int fromX = (size - columns * size / scale) / 2, fromY = (size - rows * size / scale) / 2;
    Picture shown(size, size);
    for (int y = 0; y < rows * size / scale; y++)
        for (int x = 0; x < columns * size / scale; x++) {
            int sum[4] = {};
            for (int dy = 0; dy < scale; dy++)
                for (int dx = 0; dx < scale; dx++) {
                    const std::uint8_t* from = whole.Pixel(std::min(left * size + x * scale + dx, whole.width - 1),
                                                           std::min(top * size + y * scale + dy, whole.height - 1));
                    for (int i = 0; i < 3; i++) sum[i] += from[i] * from[3];
                    sum[3] += from[3];
                }
            std::uint8_t* pixel = shown.Pixel(fromX + x, fromY + y);
            for (int i = 0; i < 3; i++) pixel[i] = std::uint8_t(sum[3] ? sum[i] / sum[3] : 0);
            pixel[3] = std::uint8_t(sum[3] / (scale * scale));
            const int x0 = (column - left) * size / scale, x1 = (column - left + 1) * size / scale - 1;
            const int y0 = (row - top) * size / scale, y1 = (row - top + 1) * size / scale - 1;
            const bool isInside = x >= x0 && x <= x1 && y >= y0 && y <= y1;
            if (!isInside)
                Tint(pixel, -22);
            else if (x == x0 || x == x1 || y == y0 || y == y1)
                std::fill_n(pixel, 4, 255);
        }
    return shown;
}
