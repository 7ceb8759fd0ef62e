// Fossils, graffiti and monoliths are pictures of several blocks. Breaking a piece destroys the finished picture.
#include "model/world/Puzzles.h"

#include "model/world/World.h"

using enum BlockType;

namespace {
struct Puzzle {
    BlockType first;               // the other pieces follow it in the list of blocks
    std::vector<Vector2i> places;  // of the pieces, from the picture's lower left corner
};

// Pieces in rows, from the top left to the bottom right.
Puzzle Rectangle(BlockType first, int width, int height) {
    Puzzle puzzle{first, {}};
    for (int y = height - 1; y >= 0; y--)
        for (int x = 0; x < width; x++) puzzle.places.push_back({x, y});
    return puzzle;
}

const std::vector<Puzzle>& Puzzles() {
    static const std::vector<Puzzle> puzzles = {
        {FossilTRexPart1, {{0, 2}, {1, 2}, {2, 2}, {0, 1}, {1, 1}, {2, 1}, {3, 1}, {4, 1}, {2, 0}}},
        {FossilAlligatorPart1, {{0, 0}, {1, 0}, {2, 0}, {3, 0}}},
        {FossilAngelPart1, {{0, 1}, {1, 1}, {2, 1}, {1, 0}}},
        {FossilPicaPart1, {{0, 1}, {1, 1}, {0, 0}, {1, 0}}},
        {FossilDragonPart1, {{0, 1}, {1, 1}, {2, 1}, {3, 1}, {1, 0}, {2, 0}, {3, 0}}},
        Rectangle(Graffiti1a, 3, 2),
        Rectangle(Graffiti2a, 3, 2),
        Rectangle(Graffiti3a, 2, 2),
        Rectangle(Graffiti4a, 3, 2),
        Rectangle(Graffiti5a, 2, 1),
        Rectangle(Graffiti6, 1, 1),
        Rectangle(Graffiti7a, 3, 2),
        Rectangle(Graffiti8a, 3, 3),
        Rectangle(Graffiti9a, 3, 3),
        Rectangle(Graffiti10a, 3, 3),
        Rectangle(Graffiti11a, 3, 3),
        Rectangle(Graffiti12a, 3, 3),
        Rectangle(Graffiti13a, 3, 2),
        Rectangle(Graffiti14a, 3, 3),
        Rectangle(Graffiti15a, 3, 3),
        Rectangle(MonolithDarkPart1, 2, 4),
        Rectangle(MonolithLightPart1, 2, 4),
    };
    return puzzles;
}
}  // namespace

std::vector<Vector2i> FinishedPicture(const World& world, Vector2i p, BlockType type) {
    for (const Puzzle& puzzle : Puzzles()) {
        const int piece = int(type) - int(puzzle.first);
        if (piece < 0 || piece >= int(puzzle.places.size())) continue;
        const Vector2i corner = p - puzzle.places[std::size_t(piece)];
        std::vector<Vector2i> places;
        for (const Vector2i place : puzzle.places) {
            if (world.GetBlockType(corner + place) != BlockType(int(puzzle.first) + int(places.size()))) return {};
            places.push_back(corner + place);
        }
        return places;
    }
    return {};
}

bool World::DoesBreakingDestroyPuzzle(Vector2i p, BlockType type) const {
    return !FinishedPicture(*this, p, type).empty();
}
