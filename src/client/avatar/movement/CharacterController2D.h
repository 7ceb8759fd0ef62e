// Moves an avatar's body through the tiles. Its owner says how far it wants to go in one step; rays from the body's
// edges find what is in the way, and the body stops flush with it.
#pragma once
#include "base/Vectors.h"
#include "engine/scene/Component.h"

struct CharacterCollisionState2D {  // of the last move only
    bool right = false, left = false, above = false, below = false;
    bool wasGroundedLastFrame = false;
};

class CharacterController2D : public Component {
public:
    // Smaller than a tile, so that an avatar fits into a gap of one. The node is at the middle of the lower edge.
    static constexpr Vector2 bodySize{0.20f, 0.30f};

    std::uint32_t platformMask = 0;        // what stops it
    std::uint32_t oneWayPlatformMask = 0;  // those of them that only stop a falling body
    Vector2 velocity;                      // the actual velocity of the last move
    CharacterCollisionState2D collisionState;

    bool isGrounded() const { return collisionState.below; }
    bool isHeaded() const { return collisionState.above; }
    bool isRighted() const { return collisionState.right; }
    bool isLefted() const { return collisionState.left; }

    void Move(Vector2 deltaMovement, float seconds);

private:
    bool MeetSide(float sign, float& way, float length);
    void MoveUpOrDown(Vector2& delta);
    float AroundCorner(Vector2 corner, float length, bool leftHit, bool rightHit, float fullLength) const;

    float dodge = 0;          // sideways, past the edge of a ceiling
    bool isPushedUp = false;  // out of the ground that it sank into
};
