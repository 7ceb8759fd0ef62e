// The burst where a hit lands: a few frames that depend on the weapon, drifting upward. Each target keeps some and uses
// them in turn.
#pragma once
#include "engine/draw/Drawable.h"
#include "model/world/BlockType.h"

class HitEffectAnimation : public Drawable {
public:
    // `ontoPlayer`: over an avatar or enemy, otherwise over a block.
    void Activate(Vector2 position, bool ontoPlayer, BlockType topArmBlockType);
    bool IsPlaying() const { return age >= 0; }

    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    std::vector<const Sprite*> frames;
    float age = -1;  // seconds; below 0 it is over
    int layer = 0;
    BlockType weapon = BlockType::None;
};
