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

// Besides its ground it owns all tiles that it has changed.
std::vector<Vector2i> PutUp(const Furniture& piece, World& world) {
    const Vector2i left = piece.width > 0 ? world.Widen(piece.width + 1) : world.playerStartPosition;
    const std::vector<BlockType> before = TilesOf(world);
    piece.putUp(world, left);
    std::vector<Vector2i> tiles{left};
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
    for (const Furniture* each : missing) standing[each->name] = PutUp(*each, world);
    return !missing.empty();
}

bool Furniture::IsPartOf(const Places& standing, Vector2i p) {
    const auto isOnGround = [&](const Furniture* each) {
        const auto found = standing.find(each->name);
        return found != standing.end() && p.x >= found->second[0].x && p.x < found->second[0].x + each->width;
    };
    return std::ranges::any_of(Entered<Furniture>::All(), isOnGround) ||
           std::ranges::any_of(standing, [&](const auto& piece) {
               return std::ranges::count(piece.second.begin() + 1, piece.second.end(), p) > 0;
           });
}
