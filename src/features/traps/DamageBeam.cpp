#include "features/traps/DamageBeam.h"

#include <cmath>

#include "client/world/WorldController.h"
#include "engine/scene/Clock.h"
#include "model/config/Geometry.h"
#include "model/config/ItemTypes.h"
#include "model/world/Directions.h"

void DamageBeam::Show(BlockType newTrap, BlockDirection direction, const std::vector<Vector2i>& tiles) {
    trap = newTrap;
    strength = 0;
    visible = !tiles.empty();
    if (!visible) return;
    from = WorldController::ConvertMapPointToWorldPoint(tiles.front());
    to = WorldController::ConvertMapPointToWorldPoint(tiles.back());
    const Vector2i step = StepTo(direction);
    const Vector2 way{float(step.x), float(step.y)};
    // The alien laser also burns its own tile, so its beam starts in the middle of it.
    if (trap != BlockType::AlienLaserTrap) from = from - way * (ConfigData::tileSizeX / 2);
    to = to + way * (ConfigData::tileSizeX / 2);
}

void DamageBeam::SetStrength(float newStrength) { strength = newStrength; }

void DamageBeam::Draw(DrawList& list, const Camera&) {
    constexpr float thin = 0.02f, broad = 0.13f;
    constexpr SortKey inFront{int(BlockSortingLayerType::FrontEffects)};
    if (strength <= 0 || from == to) return;
    const Color color =
        trap == BlockType::AlienLaserTrap ? Color::FromBytes(120, 255, 110) : Color::FromBytes(255, 60, 50);
    const float width = Lerp(thin, broad, strength) * (1 + 0.1f * float(std::sin(Clock::unscaledTime * 40)));
    list.AddLine(from, to, width * 1.8f, nullptr, 0, inFront, color.WithAlpha(0.3f * strength));
    list.AddLine(from, to, width, nullptr, 0, inFront, color.WithAlpha(0.35f + 0.6f * strength));
    list.AddLine(from, to, width * 0.4f, nullptr, 0, inFront, Color::white.WithAlpha(0.8f * strength));
}
