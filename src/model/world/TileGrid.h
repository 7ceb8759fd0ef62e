// One value for each tile of a world, column by column from the bottom up. Scans of a world keep this order.
#pragma once
#include <algorithm>
#include <span>
#include <vector>

#include "base/Vectors.h"

template <class T>
class TileGrid {
public:
    Vector2i Size() const { return size; }
    bool Contains(Vector2i p) const { return p.x >= 0 && p.y >= 0 && p.x < size.x && p.y < size.y; }

    // The tile must be inside the grid.
    T& operator[](Vector2i p) { return cells[Index(p)]; }
    const T& operator[](Vector2i p) const { return cells[Index(p)]; }
    // The tile's value, or an empty one outside.
    const T& At(Vector2i p) const {
        static const T empty{};
        return Contains(p) ? cells[Index(p)] : empty;
    }

    std::span<T> Cells() { return cells; }
    std::span<const T> Cells() const { return cells; }
    Vector2i PointOf(std::size_t index) const { return {int(index) / size.y, int(index) % size.y}; }

    void Clear() {
        std::generate(cells.begin(), cells.end(), [] { return T{}; });
    }
    // Keeps the tiles that are inside both the old and the new size.
    void Resize(Vector2i newSize) {
        if (newSize == size) return;
        TileGrid resized;
        resized.size = newSize;
        resized.cells.resize(std::size_t(newSize.x) * std::size_t(newSize.y));
        for (int x = 0; x < std::min(size.x, newSize.x); x++)
            for (int y = 0; y < std::min(size.y, newSize.y); y++) resized[{x, y}] = std::move((*this)[{x, y}]);
        *this = std::move(resized);
    }

private:
    std::size_t Index(Vector2i p) const { return std::size_t(p.x) * std::size_t(size.y) + std::size_t(p.y); }

    Vector2i size;
    std::vector<T> cells;
};
