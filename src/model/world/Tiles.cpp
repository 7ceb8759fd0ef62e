#include "model/config/blocks/BlockTable.h"
#include "model/world/World.h"

namespace {
const std::vector<Vector2i> nowhere;

// The order of every scan.
bool ComesBefore(Vector2i a, Vector2i b) { return a.x != b.x ? a.x < b.x : a.y < b.y; }
}  // namespace

BlockType World::GetBlockTypeForWiring(Vector2i p) const {
    const BlockType wiring = GetBlockWiringType(p);
    return wiring != BlockType::None ? wiring : GetBlockType(p);
}

const std::vector<Vector2i>& World::GetMapPointsOfBlockType(BlockType type, LayerType layer) const {
    const auto& mapPoints = Layer(layer).mapPoints;
    const auto found = mapPoints.find(std::uint16_t(type));
    return found == mapPoints.end() ? nowhere : found->second;
}

std::vector<Vector2i> World::GetMapPointsOfBlockTypes(const BlockSet& types, LayerType layer) const {
    std::vector<Vector2i> all;
    for (const auto& [type, points] : Layer(layer).mapPoints)
        if (types.Contains(BlockType(type))) all.insert(all.end(), points.begin(), points.end());
    std::sort(all.begin(), all.end(), ComesBefore);
    return all;
}

std::optional<Vector2i> World::GetFirstMapPointOfBlockType(BlockType type, LayerType layer) const {
    const std::vector<Vector2i>& points = GetMapPointsOfBlockType(type, layer);
    return points.empty() ? std::nullopt : std::optional(points.front());
}

int World::GetBlockCountInWorld(BlockType type, LayerType layer) const {
    return int(GetMapPointsOfBlockType(type, layer).size());
}

std::optional<LayerType> World::GetLayerOf(BlockType type) {
    switch (ConfigData::GetBlockTypeInventoryItemType(type)) {
        case InventoryItemType::Block: return LayerType::Block;
        case InventoryItemType::BlockBackground: return LayerType::Background;
        case InventoryItemType::BlockWater: return LayerType::Water;
        case InventoryItemType::BlockWiring: return LayerType::Wiring;
        default: return std::nullopt;
    }
}

int World::GetBlockCountInWorldFromAnyLayer(BlockType type) const {
    const std::optional<LayerType> layer = GetLayerOf(type);
    return layer ? GetBlockCountInWorld(type, *layer) : 0;
}

void World::SetSize(int width, int height) {
    worldSizeX = width;
    worldSizeY = height;
    const Vector2i size(width, height);
    for (TileLayer& layer : layers) {
        layer.types.Resize(size);
        layer.states.Resize(size);
        std::erase_if(layer.healTimes, [&](const auto& entry) { return !layer.types.Contains(entry.first); });
        for (auto& [type, points] : layer.mapPoints)
            std::erase_if(points, [&](Vector2i p) { return !layer.types.Contains(p); });
    }
    worldItemsData.Resize(size);
    wiringItemsData.Resize(size);
    plantedSeeds.Resize(size);
}

void World::SetType(Vector2i p, LayerType layer, BlockType type) {
    TileLayer& tiles = Layer(layer);
    std::uint16_t& cell = tiles.types[p];
    if (cell == std::uint16_t(type)) return;
    if (cell != 0) {
        std::vector<Vector2i>& points = tiles.mapPoints[cell];
        points.erase(std::lower_bound(points.begin(), points.end(), p, ComesBefore));
    }
    cell = std::uint16_t(type);
    if (cell != 0) {
        std::vector<Vector2i>& points = tiles.mapPoints[cell];
        points.insert(std::lower_bound(points.begin(), points.end(), p, ComesBefore), p);
    }
}
