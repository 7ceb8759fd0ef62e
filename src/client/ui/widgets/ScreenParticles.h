// Particles on a screen, such as stars that burst out of a prize. They start in the middle of the given piece, move
// with it, and end on their own.
//     ScreenParticles::Play(slot->node, "PrizeClaimed");
#pragma once
#include <string_view>

#include "engine/draw/ParticleSystem.h"
#include "engine/ui/Widget.h"

class ScreenParticles : public Widget, public ParticleCloud {
public:
    static ScreenParticles* Play(Node* piece, std::string_view look);  // by its name in assets/looks/particles/
    // Above all screens, where the piece is now. It may disappear at once.
    static ScreenParticles* PlayOnTop(Node* piece, std::string_view look);

    void Update() override;
    void Draw(DrawList& list, const Paint& paint) override;
    Vector2 PreferredSize(float) const override { return {}; }

private:
    Affine Place() const override;  // a pixel of their pictures is one of the interface's art
};
