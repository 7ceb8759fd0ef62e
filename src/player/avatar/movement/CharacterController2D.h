// Moves an avatar's body through the tiles. Its owner says how far it wants to go in one step; rays from the body's
// edges find what is in the way, and the body stops flush with it, a skin's width apart.
#pragma once
#include "base/Vectors.h"
#include "engine/scene/Component.h"

class Body;

struct CharacterCollisionState2D {  // of the last move alone
    bool right = false, left = false, above = false, below = false;
    bool becameGroundedThisFrame = false, wasGroundedLastFrame = false;
};

class CharacterController2D : public Component {
public:
    // Smaller than a tile, so that an avatar fits into a gap of one.
    static constexpr Vector2 bodySize{0.20f, 0.30f};

    std::uint32_t platformMask = 0;        // what stops it
    std::uint32_t oneWayPlatformMask = 0;  // the part of it that stops only what falls
    Vector2 velocity;                      // what the last move came to, per second
    CharacterCollisionState2D collisionState;

    bool isGrounded() const { return collisionState.below; }
    bool isHeaded() const { return collisionState.above; }
    bool isRighted() const { return collisionState.right; }
    bool isLefted() const { return collisionState.left; }

    void Awake() override;
    void Move(Vector2 deltaMovement, float seconds);

private:
    Rect Inset() const;
    std::uint32_t SidewaysMask(int ray) const;
    void FeelSides();
    void MoveSideways(Vector2& delta);
    void MoveUpOrDown(Vector2& delta);
    float DodgeCorner(Vector2 delta, float fullLength, bool firstHit, bool lastHit) const;

    Ref<Body> body;
    float dodge = 0;  // around the corner of a ceiling, in this step
};
