// Cracks in damaged tiles, and the short swelling of a tile that was hit.
#pragma once
#include "base/Vectors.h"
#include "engine/scene/Component.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

class DamageController : public Component {
public:
    // `damage` from 0, whole, to 1. The tile swells for a moment.
    void ShowDamage(LayerType layer, Vector2i mapPoint, BlockType type, float damage);
    void HideDamage(LayerType layer, Vector2i mapPoint);
    // A hit that did no harm.
    void ShakeWithoutDamage(LayerType layer, Vector2i mapPoint, BlockType type);
};
