// Darkness over everything around the avatar. It is thinner over nearby tiles that aren't empty.
#pragma once
#include "engine/draw/Drawable.h"

class DarkController : public Drawable {
public:
    static void Toggle();
    // 0 to 1, for a tile at this distance from the avatar's.
    static float DarknessAt(Vector2i way, bool isEmpty);

    void Draw(DrawList& list, const Camera& camera) override;
};
