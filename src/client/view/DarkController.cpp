#include "client/view/DarkController.h"

#include <algorithm>
#include <cstdlib>

#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/world/WorldController.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "model/config/Geometry.h"
#include "model/config/ItemTypes.h"
#include "model/world/World.h"

void DarkController::Toggle() {
    constexpr const char* name = "DarkController";
    if (Node* shown = Scenes::FindByName(name)) return Destroy(shown);
    Node::Create(name)->AddComponent<DarkController>();
}

float DarkController::DarknessAt(Vector2i way, bool isEmpty) {
    constexpr int lightRange = 6, minAlpha = 50, maxAlpha = 200;
    const bool isNear = std::abs(way.x) <= lightRange && std::abs(way.y) <= lightRange;
    if (!isNear || isEmpty) return maxAlpha / 255.0f;
    const float distance = Vector2{float(way.x), float(way.y)}.Length() / lightRange;
    return std::floor(Lerp(minAlpha, maxAlpha, distance)) / 255;
}

void DarkController::Draw(DrawList& list, const Camera&) {
    constexpr int xRange = 32, yRange = 20;
    const WorldController* controller = ControllerHelper::worldController;
    if (!controller || !controller->world || !controller->player) return;
    const World& world = *controller->world;
    const Vector2i middle = controller->player->GetPlayerMapPoint();
    const Vector2 tile{ConfigData::tileSizeX, ConfigData::tileSizeY};
    for (Vector2i way{-xRange, 0}; way.x <= xRange; way.x++)
        for (way.y = -yRange; way.y <= yRange; way.y++) {
            const Vector2i p = middle + way,
                           seen{std::clamp(p.x, 0, world.worldSizeX - 1), std::clamp(p.y, 0, world.worldSizeY - 1)};
            const bool isEmpty = world.GetBlockType(seen) == BlockType::None &&
                                 world.GetBlockBackgroundType(seen) == BlockType::None &&
                                 world.GetBlockType(seen, LayerType::Water) == BlockType::None;
            const Vector2 corner = WorldController::ConvertMapPointToWorldPoint(p) - tile / 2;
            list.Fill({corner.x, corner.y, tile.x, tile.y}, {int(BlockSortingLayerType::Lighting)},
                      Color::black.WithAlpha(DarknessAt(way, isEmpty)));
        }
}
