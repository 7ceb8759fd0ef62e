// Cracks in damaged tiles, and the short swelling of a tile that was hit.
#pragma once
#include "base/Vectors.h"
#include "engine/scene/Component.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

class DamageController : public Component {
public:
    // `damage` is from 0 (whole) to 1. The tile also swells for a moment.
    void ShowDamage(LayerType layer, Vector2i mapPoint, BlockType type, float damage);
    void HideDamage(LayerType layer, Vector2i mapPoint);
    // For a hit that did no damage.
    void ShakeWithoutDamage(LayerType layer, Vector2i mapPoint, BlockType type);
};
