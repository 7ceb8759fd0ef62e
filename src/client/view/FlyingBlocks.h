// Flying blocks: thrown from an avatar's hand to the tile where they will be placed, or recalled from there.
#pragma once
#include "client/view/SpriteStorage.h"
#include "engine/draw/Drawable.h"

class Node;

// A block as it looks when it is new, or a seed.
struct FlyingPicture {
    PlacedSprite picture, effect;  // relative to the middle of the flying item
    ColorShift shift;

    static FlyingPicture OfBlock(BlockType type);
    static FlyingPicture OfSeed(BlockType type);
    void Draw(DrawList& list, Vector2 middle, float scale, float rotation = 0) const;
};

// Each avatar has a few, and uses them in turn.
class ThrowBlock : public Drawable {
public:
    // The seconds that the flight takes, rounded up to whole fixed steps.
    static float GetTimeToWait(Vector2 startPosition, Vector2 endPosition);
    void ThrowBlockToTarget(BlockType blockType, Vector2 startPosition, Vector2 targetPosition, bool isSeed);

    void FixedStep() override;
    void OnDisable() override { way = 1; }  // the next player of this avatar has thrown nothing
    void Draw(DrawList& list, const Camera& camera) override;

private:
    FlyingPicture look;
    Vector2 start, target;
    float speed = 0, way = 1;  // from 0 to 1
};

// Flies to the avatar's middle, getting faster and smaller, and ends there.
class RecallBlock : public Drawable {
public:
    static void Fly(BlockType blockType, Vector2 from, Node* avatar);

    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    FlyingPicture look;
    Ref<Node> goal;
    float age = 0;
};

// Flies in an arc and ends at its target: a bottle with a message, which spins, or a coin.
class ThrownMessage : public Drawable {
public:
    static void Fly(BlockType blockType, Vector2 from, Vector2 target);
    static void FlyCoin(Vector2 from, Vector2 target);

    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    static void Fly(const FlyingPicture& look, Vector2 from, Vector2 target, float highest, float spin);

    FlyingPicture look;
    Vector2 peak, target;
    float way = 0, spin = 0, angle = 0;  // of the point that it follows, from 0 to 1; degrees a second; degrees
};
