// The beam of a trap, drawn over the tiles that it crosses: thin while it gathers strength, then broad.
#pragma once
#include "engine/draw/Drawable.h"
#include "model/world/BlockType.h"

enum class BlockDirection : std::int32_t;

class DamageBeam : public Drawable {
public:
    // Nothing without tiles. A single one doesn't tell which way the beam goes.
    void Show(BlockType trap, BlockDirection direction, const std::vector<Vector2i>& tiles);
    void SetStrength(float strength);  // 0 to 1

    void Draw(DrawList& list, const Camera& camera) override;

private:
    BlockType trap = BlockType::None;
    Vector2 from, to;
    float strength = 0;
};
