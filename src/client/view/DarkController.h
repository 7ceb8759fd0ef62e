// Darkness over all that lies around the avatar. It is thinner near him, where there is something to see.
#pragma once
#include "engine/draw/Drawable.h"

class DarkController : public Drawable {
public:
    static void Toggle();
    // 0 to 1, for a tile so far from the avatar's.
    static float DarknessAt(Vector2i way, bool isEmpty);

    void Draw(DrawList& list, const Camera& camera) override;
};
