// Eight tiles of a picture and a hole, three by three. Places count from the top left; tile 0 is the hole.
#pragma once
#include <algorithm>
#include <array>
#include <cstdint>
#include <cstdlib>
#include <optional>
#include <vector>

class SlidingPuzzle {
public:
    static constexpr int side = 3, count = side * side;

    // Returns nothing unless there is each tile once.
    static std::optional<SlidingPuzzle> Of(const std::vector<std::int32_t>& tiles) {
        SlidingPuzzle puzzle;
        std::vector<std::int32_t> sorted = tiles;
        std::ranges::sort(sorted);
        if (tiles.size() != count) return std::nullopt;
        for (int i = 0; i < count; i++)
            if (sorted[std::size_t(i)] != i) return std::nullopt;
        std::ranges::copy(tiles, puzzle.tiles.begin());
        return puzzle;
    }
    std::vector<std::int32_t> Tiles() const { return {tiles.begin(), tiles.end()}; }  // by place

    int PlaceOf(int tile) const { return int(std::ranges::find(tiles, tile) - tiles.begin()); }
    bool CanSlide(int place) const {  // into the hole beside it
        const int hole = PlaceOf(0);
        const int columns = std::abs(place % side - hole % side), rows = std::abs(place / side - hole / side);
        return place >= 0 && place < count && columns + rows == 1;
    }
    bool Slide(int place) {
        if (!CanSlide(place)) return false;
        std::swap(tiles[std::size_t(place)], tiles[std::size_t(PlaceOf(0))]);
        return true;
    }
    bool IsSolved() const { return tiles == SlidingPuzzle().tiles; }

private:
    std::array<std::int32_t, count> tiles{1, 2, 3, 4, 5, 6, 7, 8, 0};
};
