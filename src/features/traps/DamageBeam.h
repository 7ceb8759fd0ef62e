// The beam of a trap, drawn over the tiles that it crosses: thin while it gathers strength, then broad.
#pragma once
#include "engine/draw/Drawable.h"
#include "model/world/BlockType.h"

enum class BlockDirection : std::int32_t;

class DamageBeam : public Drawable {
public:
    // Shows nothing without tiles. A single tile wouldn't tell the direction.
    void Show(BlockType trap, BlockDirection direction, const std::vector<Vector2i>& tiles);
    void SetStrength(float strength);  // 0 to 1

    void Draw(DrawList& list, const Camera& camera) override;

private:
    BlockType trap = BlockType::None;
    Vector2 from, to;
    float strength = 0;
};
