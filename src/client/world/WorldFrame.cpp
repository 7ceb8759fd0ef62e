#include "client/world/WorldFrame.h"

#include "engine/draw/Camera.h"
#include "engine/draw/DrawList.h"
#include "model/config/ItemTypes.h"
#include "model/world/PositionConversions.h"
#include "model/world/World.h"

namespace {
bool IsEmpty(const World& world, Vector2i p) {
    return world.GetBlockType(p) == BlockType::None && world.GetBlockBackgroundType(p) == BlockType::None;
}

// The server decides how long a race is; the rest of the grid stays empty.
int ColumnsOfRace(const World& world) {
    const int all = world.worldSizeX;
    if (world.GetBlockType({all - 1, 0}) != BlockType::None) return all;
    int column = std::max(all - 50, 0);
    while (column < all && !IsEmpty(world, {column, 0})) column++;
    return column;
}
int RowsOfTower(const World& world) {
    int row = std::min(40, world.worldSizeY);
    while (row < world.worldSizeY && !IsEmpty(world, {0, row})) row++;
    return row;
}
}  // namespace

void WorldFrame::Surround(const World& world) {
    Vector2i size;  // most layouts have no frame
    if (world.worldLayoutType == WorldLayoutType::JetRace) {
        size = {ColumnsOfRace(world), world.worldSizeY};
        color = Color::FromBytes(16, 34, 48);
        layer = int(BlockSortingLayerType::Block);
    } else if (world.worldLayoutType == WorldLayoutType::HalloweenTower) {
        constexpr int width = 13;
        size = {width, RowsOfTower(world)};
        color = Color::black;
        layer = int(BlockSortingLayerType::DieDieDie);
    }
    inside = {-tileSize / 2, -tileSize / 2, tileSize * float(size.x), tileSize * float(size.y)};
}

void WorldFrame::Draw(DrawList& list, const Camera& camera) {
    if (inside.width <= 0) return;
    const Rect view = camera.Visible();
    const auto cover = [&](float left, float bottom, float right, float top) {
        list.Fill({left, bottom, right - left, top - bottom}, {layer}, color);
    };
    cover(view.x, view.y, inside.x, view.Top());
    cover(inside.Right(), view.y, view.Right(), view.Top());
    cover(inside.x, view.y, inside.Right(), inside.y);
    cover(inside.x, inside.Top(), inside.Right(), view.Top());
}
