// Another way to come and go through portals: the avatar's picture dissolves into its pixels or comes together from
// them, or it turns as a whole. The game prefers the avatar's own animations.
#pragma once
#include "engine/draw/Drawable.h"
#include "model/world/BlockType.h"

class Player;

class PixelTeleport : public Drawable {
public:
    // One at a time for each avatar: a new one ends the last.
    static void ActivateOut(Player& avatar, BlockType portal);  // it stays hidden
    static void ActivateIn(Player& avatar, BlockType portal);

    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    static PixelTeleport& Begin(Player& avatar, BlockType portal);
    void TakePicture();
    void DrawPixels(DrawList& list, const Quad& quad) const;
    float ShareLeft(Vector2 pixel) const;  // of a pixel of the picture, 0 to 1
    void Finish();

    Ref<Player> avatar;
    std::vector<Quad> picture;  // around the node, which stands in the avatar's middle
    bool isArrival = false, turns = false, isAtOnce = false;
    float age = 0;  // seconds
};
