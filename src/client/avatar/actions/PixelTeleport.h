// Another animation for portals: the avatar's picture dissolves into its pixels or comes together from them, or it
// spins as a whole. Only scripts play it; for the game's own see PortalAnimation.cpp.
#pragma once
#include "engine/draw/Drawable.h"
#include "model/world/BlockType.h"

class Player;

class PixelTeleport : public Drawable {
public:
    // One at a time for each avatar: a new one ends the last.
    static void ActivateOut(Player& avatar, BlockType portal);  // the avatar stays hidden
    static void ActivateIn(Player& avatar, BlockType portal);

    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    static PixelTeleport& Begin(Player& avatar, BlockType portal);
    void TakePicture();
    void DrawPixels(DrawList& list, const Quad& quad) const;
    float ShareLeft(Vector2 pixel) const;  // the opacity of a pixel of the picture, 0 to 1
    void Finish();

    Ref<Player> avatar;
    std::vector<Quad> picture;  // relative to the avatar's middle
    bool isArrival = false, turns = false, isAtOnce = false;
    float age = 0;  // seconds
};
