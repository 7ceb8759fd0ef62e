// Placeholders for what the player places, until the server answers: they collide at once, and become visible when the
// thrown block has reached its tile. An index identifies the placeholder until it is hidden.
#pragma once
#include "client/view/TileView.h"
#include "engine/draw/Drawable.h"
#include "model/world/BlockType.h"

class WaitingBlockController : public Drawable {
public:
    int ShowWaitingBlock(BlockType type, Vector2i mapPoint, float timeToWait);
    int ShowWaitingTree(BlockType seed, Vector2i mapPoint, float timeToWait);
    void HideWaitingBlock(int index);  // in the next frame; -1 is ignored
    void HideWaitingTree(int index);
    void ResetWaitingBlocks();  // all of them, and the world's marks of waiting blocks

    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    struct Placeholder {
        bool isWaiting = false, isHiding = false, collides = false;
        Vector2i mapPoint{-1, -1};
        float secondsUntilSeen = 0;
        TilePicture picture, upper;  // a block with its effect, or a tree's two halves
        ColorShift shift;            // of a tree's crown
    };
    // If all are in use, the oldest is reused.
    using Ring = std::array<Placeholder, 20>;
    static Placeholder& Next(Ring& ring, int& index, Vector2i mapPoint, float timeToWait);
    static void Free(Placeholder& placeholder);

    Ring blocks, trees;
    int blockIndex = -1, treeIndex = -1;
};
