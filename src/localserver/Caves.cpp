#include "localserver/Caves.h"

#include "base/Random.h"

namespace {
constexpr int door = 4, shaftLeft = 4, shaftRight = 7, ladderWidth = 2;  // columns of a room

// Every second column of rooms is the mirror image of its neighbours.
int ColumnIn(Vector2i room, Vector2i size, int column) { return room.x % 2 == 0 ? column : size.x - column; }

// What stands on the ledge, and its ground below. The first column adjoins the ladder; x marks a place for a find.
const std::vector<Module> ledges{{"......x", "#######"},  //
                                 {"......x", "###^###"},  //
                                 {"....#.x", "#######"},  //
                                 {"......x", "###..##"},  //
                                 {"......x", "#^##~##"},  //
                                 {"..x...x", "###^^##"}};
// There is no room for these beneath the roof: players couldn't jump high enough to cross two hot blocks unharmed.
const std::vector<Module> highLedges{{"......x", "##~~###"},             //
                                     {"......x", "#~~#~##"},             //
                                     {"......x", "....###", "####..."},  //
                                     {"...x...", "..###..", "##.^.##"},  //
                                     {"x.....x", "##...##", "..#~#.."},  //
                                     {".....x.", "....##.", "##.#..#"}};

template <class Thing>
const Thing& AnyOf(const std::vector<Thing>& things) {
    return things[std::size_t(Random::Range(0, int(things.size())))];
}
}  // namespace

Caves::Caves(World& world, Vector2i rooms, Vector2i roomSize, const CaveLook& look)
    : world(world), rooms(rooms), size(roomSize), look(look) {
    FillBackground(world, [&](Vector2i p) {
        const int storey = std::max(0, p.y - world.bedrockRows) / size.y;
        return look.backgrounds[std::size_t(storey) % look.backgrounds.size()];
    });
    for (int x = 0; x < world.worldSizeX; x++)
        for (int y = 0; y < world.bedrockRows; y++)
            world.SetBlock(y < world.bedrockRows - 1 ? BlockType::EndLava : BlockType::Bedrock, {x, y});
    for (Vector2i room; room.y < rooms.y; room.y++)
        for (room.x = 0; room.x < rooms.x; room.x++) BuildRoom(room);
    // The last room's far side and the roof are the world's edge.
    const BlockType edge = look.walls.front();
    for (int x = 0; x < world.worldSizeX; x++) world.SetBlock(edge, {x, world.worldSizeY - 1});
    for (int y = world.bedrockRows; y < world.worldSizeY; y++)
        for (const int x : {0, world.worldSizeX - 1})
            if (world.GetBlockType({x, y}) == BlockType::None) world.SetBlock(edge, {x, y});
    std::erase_if(places, [&](Vector2i p) { return p.x >= world.worldSizeX - 1; });
}

void Caves::BuildRoom(Vector2i room) {
    const Vector2i corner{room.x * size.x, world.bedrockRows + room.y * size.y};
    const BlockType wall = look.walls[std::size_t(room.y) % look.walls.size()];
    const bool isLowest = room.y == 0, isHighest = room.y == rooms.y - 1;
    const auto at = [&](int x, int y) { return corner + Vector2i{ColumnIn(room, size, x), y}; };
    world.SetBlock(wall, corner);
    for (int x = 1; x < size.x; x++)
        if (isLowest || x < shaftLeft || x >= shaftLeft + ladderWidth) world.SetBlock(wall, at(x, 0));
    for (int y = door + 1; y < size.y; y++) world.SetBlock(wall, corner + Vector2i{0, y});
    for (int y = 2; y < size.y - (isHighest ? 3 : 1); y += 2)
        for (int x = 0; x < ladderWidth; x++)
            world.SetBlock(look.platform, at((y % 4 == 2 ? shaftLeft : shaftRight) + x, y));
    // Ledges begin to the right of the ladder. Some rooms have only one, with a high hall below or above it.
    constexpr int firstColumn = shaftRight + ladderWidth, low = 8, high = 12;
    const int missing = Random::Range(0, 3) == 0 ? (Random::Range(0, 2) == 0 ? low : high) : 0;
    for (int y = low; y + 3 < size.y; y += high - low)
        if (y != missing) PutLedge(room, {firstColumn, y}, isHighest && y > low);
    for (int x = firstColumn + 1; x < size.x; x++)
        if (Random::Range(0, 5) == 0 && world.GetBlockType(at(x, 1)) == BlockType::None)
            world.SetBlock(AnyOf(look.decorations), at(x, 1));
}

void Caves::PutLedge(Vector2i room, Vector2i first, bool isUnderRoof) {
    constexpr int width = 7;
    const std::vector<TileLetter> letters{
        {'#', look.walls.front()}, {'~', look.hot}, {'^', look.trap}, {'x', BlockType::None}};
    const Vector2i corner{room.x * size.x, world.bedrockRows + room.y * size.y};
    const bool isMirrored = room.x % 2 != 0;
    for (int x = first.x; x + width <= size.x; x += width) {
        const bool isHigh = !isUnderRoof && Random::Range(0, 5) < 2;
        const int column = ColumnIn(room, size, isMirrored ? x + width - 1 : x);
        PutModule(world, AnyOf(isHigh ? highLedges : ledges), {corner + Vector2i{column, first.y}, isMirrored}, letters,
                  [&](Vector2i p, char letter) {
                      if (letter == 'x') places.push_back(p);
                  });
    }
}

Vector2i Caves::FloorOf(const World& world, Vector2i size, Vector2i room) {
    constexpr int first = shaftRight + ladderWidth + 1, last = first + 3;
    return {room.x * size.x + ColumnIn(room, size, room.x % 2 == 0 ? first : last),
            world.bedrockRows + room.y * size.y + 1};
}

Vector2i Caves::TakeFarthestFrom(const std::vector<Vector2i>& others) {
    const auto distance = [&](Vector2i p) {
        int nearest = world.worldSizeX * world.worldSizeX;
        for (const Vector2i other : others) {
            const Vector2i way = p - other;
            nearest = std::min(nearest, way.x * way.x + way.y * way.y);
        }
        return nearest;
    };
    const auto found = std::ranges::max_element(places, {}, distance);
    const Vector2i p = *found;
    places.erase(found);
    return p;
}
Vector2i Caves::TakeAny() {
    std::swap(places[std::size_t(Random::Range(0, int(places.size())))], places.back());
    const Vector2i p = places.back();
    places.pop_back();
    return p;
}
