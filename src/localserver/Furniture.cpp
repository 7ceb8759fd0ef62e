#include "localserver/Furniture.h"

namespace {
constexpr LayerType layers[] = {LayerType::Block, LayerType::Background, LayerType::Water};

std::vector<BlockType> TilesOf(const World& world) {
    std::vector<BlockType> tiles;
    for (Vector2i p; p.x < world.worldSizeX; p.x++)
        for (p.y = 0; p.y < world.worldSizeY; p.y++)
            for (const LayerType layer : layers) tiles.push_back(world.GetBlockType(p, layer));
    return tiles;
}

// What finds its own place owns the tiles that it has changed.
std::vector<Vector2i> PutUpAround(const Furniture& piece, World& world, Vector2i entrance) {
    const std::vector<BlockType> before = TilesOf(world);
    piece.putUp(world, entrance);
    std::vector<Vector2i> tiles{entrance};
    auto old = before.begin();
    for (Vector2i p; p.x < world.worldSizeX; p.x++)
        for (p.y = 0; p.y < world.worldSizeY; p.y++, old += std::size(layers))
            if (!std::ranges::equal(layers, std::span(old, std::size(layers)), {},
                                    [&](LayerType layer) { return world.GetBlockType(p, layer); }))
                tiles.push_back(p);
    return tiles;
}
}  // namespace

bool Furniture::PutUpMissing(World& world, Places& standing) {
    std::vector<const Furniture*> missing;
    for (const Furniture* each : Entered<Furniture>::All())
        if (each->where == world.worldType && !standing.contains(each->name)) missing.push_back(each);
    std::ranges::sort(missing, {}, [](const Furniture* each) { return std::string_view(each->name); });
    for (const Furniture* each : missing) {
        if (each->width > 0) {
            const Vector2i left = world.Widen(each->width + 1);
            each->putUp(world, left);
            standing[each->name] = {left};
        } else {
            standing[each->name] = PutUpAround(*each, world, world.playerStartPosition);
        }
    }
    return !missing.empty();
}

bool Furniture::IsPartOf(const Places& standing, Vector2i p) {
    return std::ranges::any_of(Entered<Furniture>::All(), [&](const Furniture* each) {
        const auto found = standing.find(each->name);
        if (found == standing.end()) return false;
        const std::vector<Vector2i>& tiles = found->second;
        return each->width > 0 ? p.x >= tiles[0].x && p.x < tiles[0].x + each->width
                               : std::ranges::count(tiles.begin() + 1, tiles.end(), p) > 0;
    });
}
