// Small pieces that fly off a block, fall, and bounce off solid tiles.
#pragma once
#include <array>

#include "engine/draw/Drawable.h"

class Debris : public Drawable {
public:
    void Burst(Vector2 place, int count, Color color);

    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    struct Piece {
        Vector2 place, velocity;
        Vector2i from;  // the tile that it came off, which may still be solid
        float size = 0, secondsLeft = 0;
        Color color;
    };
    std::array<Piece, 192> pieces;  // the oldest ones are reused
    std::size_t next = 0;
};
