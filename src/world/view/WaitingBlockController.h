// What the player places stands here until the server answers: it collides at once, and is seen when the thrown block
// has reached its tile. An index names the placeholder until it is hidden.
#pragma once
#include "engine/scene/Component.h"
#include "world/model/BlockType.h"

class Node;

class WaitingBlockController : public Component {
public:
    WaitingBlockController();
    ~WaitingBlockController() override;

    int ShowWaitingBlock(BlockType type, Vector2i mapPoint, float timeToWait);
    int ShowWaitingTree(BlockType seed, Vector2i mapPoint, float timeToWait);
    void HideWaitingBlock(int index);  // in the next frame; -1 is nothing
    void HideWaitingTree(int index);
    void ResetWaitingBlocks();  // all of them, and the world's marks of what waits

    void Update() override;

private:
    struct Placeholder;
    std::vector<Placeholder> blocks, trees;
    int blockIndex = -1, treeIndex = -1;
};
