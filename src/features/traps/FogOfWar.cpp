// The nether, mines and lore worlds are dark. Where the avatar has been, it stays clear for the rest of the visit; in
// lore worlds only the avatar's own light shows the way.
#include "model/config/FogOfWar.h"

#include <algorithm>

#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/world/WorldController.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Drawable.h"
#include "engine/scene/Node.h"
#include "features/traps/Traps.h"
#include "model/config/Geometry.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/world/PositionConversions.h"
#include "model/world/TileGrid.h"
#include "model/world/World.h"

namespace {
bool IsExplored(WorldType type) {
    return type == WorldType::NetherWorld || type == WorldType::DeepNether || type == WorldType::GeneratedMine;
}
bool IsLore(WorldType type) { return type == WorldType::LoreWorld || type == WorldType::LoreWorld2; }

class FogOfWar : public Drawable {
public:
    void Lay(Vector2i size, bool isLoreWorld) {
        isLore = isLoreWorld;
        clearness.Resize(size);
    }

    // Fog only ever clears.
    void UpdateFogOpacity(Vector2i p, float opacity) {
        if (clearness.Contains(p)) clearness[p] = std::max(clearness[p], 1 - opacity);
    }

    void Draw(DrawList& list, const Camera& camera) override {
        const Vector2i size = clearness.Size();
        const Rect seen = camera.Visible();
        const Vector2i first = PositionConversions::ConvertWorldPointToMapPoint({seen.x, seen.y}),
                       last = PositionConversions::ConvertWorldPointToMapPoint({seen.Right(), seen.Top()});
        for (int x = std::max(0, first.x); x <= std::min(size.x - 1, last.x); x++)
            for (int y = std::max(0, first.y); y <= std::min(size.y - 1, last.y); y++) DrawTile(list, {x, y});
    }

private:
    float OpacityAt(Vector2i p) const {
        const Vector2i inside{std::clamp(p.x, 0, clearness.Size().x - 1), std::clamp(p.y, 0, clearness.Size().y - 1)};
        return 1 - std::max(clearness[inside], isLore ? LightAt(inside) : 0);
    }
    static float LightAt(Vector2i p) {
        constexpr float bright = 0.5f, dark = 1.3f;  // scene units from the avatar
        constexpr Vector2 chest{0, 0.16f};
        const WorldController* controller = ControllerHelper::worldController;
        if (!controller || !controller->player) return 0;
        const Vector2 light = controller->player->node->Position().XY() + chest;
        const float way = Distance(light, WorldController::ConvertMapPointToWorldPoint(p));
        return std::clamp((dark - way) / (dark - bright), 0.0f, 1.0f);
    }

    // Each corner has the average of its four tiles, and a tile whose corners differ is drawn in cells, which gives the
    // fog soft edges.
    void DrawTile(DrawList& list, Vector2i p) const {
        constexpr SortKey key{int(BlockSortingLayerType::FogOfWar)};
        constexpr int cells = 4;
        constexpr float side = ConfigData::tileSizeX, cell = side / cells;
        const Vector2 lowerLeft = WorldController::ConvertMapPointToWorldPoint(p) - Vector2{side, side} / 2;
        const float own = OpacityAt(p);
        const auto corner = [&](int dx, int dy) {
            return (own + OpacityAt({p.x + dx, p.y}) + OpacityAt({p.x, p.y + dy}) + OpacityAt({p.x + dx, p.y + dy})) /
                   4;
        };
        const auto fill = [&](Vector2 from, float size, float opacity) {
            if (opacity > 0.01f) list.Fill({from.x, from.y, size, size}, key, Color::black.WithAlpha(opacity));
        };
        const float left = corner(-1, -1), right = corner(1, -1), upperLeft = corner(-1, 1), upperRight = corner(1, 1);
        if (left == own && right == own && upperLeft == own && upperRight == own) return fill(lowerLeft, side, own);
        for (int x = 0; x < cells; x++)
            for (int y = 0; y < cells; y++) {
                const float u = (float(x) + 0.5f) / cells, v = (float(y) + 0.5f) / cells;
                fill(lowerLeft + Vector2{float(x), float(y)} * cell, cell,
                     Lerp(Lerp(left, right, u), Lerp(upperLeft, upperRight, u), v));
            }
    }

    TileGrid<float> clearness;
    bool isLore = false;
};
Ref<FogOfWar> fog;  // of the current world

WorldType CurrentType() {
    const PlayerData* player = StaticPlayer::playerData;
    return player ? player->currentWorldType : WorldType::Default;
}
}  // namespace

void Traps::InstantiateFogOfWar() {
    if (fog) Destroy(fog->node);
    fog = {};
    const WorldController* controller = ControllerHelper::worldController;
    const WorldType type = CurrentType();
    if (!controller || !controller->world || (!IsExplored(type) && !IsLore(type))) return;
    fog = Node::Create("FogOfWar", controller->node)->AddComponent<FogOfWar>();
    fog->Lay({controller->world->worldSizeX, controller->world->worldSizeY}, IsLore(type));
}

void Traps::UpdateFogOfWarByPlayerMapPoint(Vector2i mapPoint) {
    constexpr int length = ConfigData::fogOfWarOpacityLength, half = length / 2;
    const WorldType type = CurrentType();
    if (!fog || !IsExplored(type)) return;
    const auto& mask = type == WorldType::GeneratedMine ? ConfigData::fogOfWarOpacityGeneratedMine
                                                        : ConfigData::fogOfWarOpacityNetherDeepNether;
    for (int i = 0; i < int(mask.size()); i++)
        fog->UpdateFogOpacity({mapPoint.x - half + i % length, mapPoint.y + half - i / length},
                              ConfigData::fogOfWarOpacityValue[std::size_t(mask[std::size_t(i)])]);
}
