#include "client/avatar/movement/CharacterController2D.h"

#include "engine/physics/Physics.h"
#include "engine/scene/Node.h"
#include "model/config/Avatar.h"

namespace {
constexpr float skin = 0.02f;  // rays start this far inside the body's edges
constexpr float touching = skin + 0.001f;
constexpr int sidewaysRays = 8, uprightRays = 4;
constexpr Vector2 inset{CharacterController2D::bodySize.x - 2 * skin, CharacterController2D::bodySize.y - 2 * skin};
// Only the lower half of the body collides with walls, so that it gets past edges at head height.
constexpr float sidewaysSpacing = inset.y / (sidewaysRays - 1) * 0.5f;
constexpr float uprightSpacing = inset.x / (uprightRays - 1);
}  // namespace

void CharacterController2D::Move(Vector2 delta, float seconds) {
    collisionState = {.wasGroundedLastFrame = collisionState.below};
    isPushedUp = false;
    dodge = 0;

    if (delta.x == 0) {  // walls are detected even when standing still, but have no effect
        float way = 0;
        collisionState.right = MeetSide(1, way, skin);
        collisionState.left = MeetSide(-1, way, skin);
    } else {
        const float sign = delta.x > 0 ? 1.0f : -1.0f;
        const bool met = MeetSide(sign, delta.x, std::abs(delta.x) + skin);
        (sign > 0 ? collisionState.right : collisionState.left) = met;
    }
    if (delta.y != 0) MoveUpOrDown(delta);

    node->SetPosition(node->Position() + Vector3(delta + Vector2{dodge, 0}));
    if (seconds > 0) velocity = delta / seconds;
    if (isPushedUp) velocity.y = 0;
}

// Shortens `way` to the nearest wall on that side.
bool CharacterController2D::MeetSide(float sign, float& way, float length) {
    const Vector2 feet = node->Position().XY();
    bool met = false;
    for (int i = 0; i < sidewaysRays; i++) {
        const Vector2 start = feet + Vector2{sign * inset.x / 2, skin + float(i) * sidewaysSpacing};
        const bool feelsPlatforms = i == 0 && collisionState.wasGroundedLastFrame;
        const std::uint32_t mask = feelsPlatforms ? platformMask : platformMask & ~oneWayPlatformMask;
        const auto hit = Physics::RayCast(start, {sign, 0}, length, mask);
        if (!hit) continue;
        met = true;
        length = *hit;
        way = sign * (length - skin);
        if (length < touching) break;
    }
    return met;
}

void CharacterController2D::MoveUpOrDown(Vector2& delta) {
    const bool rises = delta.y > 0;
    const float sign = rises ? 1.0f : -1.0f;
    const Vector2 feet = node->Position().XY();
    const Vector2 corner = feet + Vector2{delta.x - inset.x / 2, rises ? skin + inset.y : skin};
    const std::uint32_t mask = rises ? platformMask & ~oneWayPlatformMask : platformMask;

    const float fullLength = std::abs(delta.y) + skin;
    float length = fullLength;
    bool leftHit = false, rightHit = false;
    for (int i = 0; i < uprightRays; i++) {
        const auto hit = Physics::RayCast(corner + Vector2{float(i) * uprightSpacing, 0}, {0, sign}, length, mask);
        if (!hit) continue;
        (rises ? collisionState.above : collisionState.below) = true;
        if (i == 0) leftHit = true;
        if (i == uprightRays - 1) rightHit = true;
        length = *hit;
        delta.y = sign * (length - skin);
        if (!rises && delta.y > 0.00001f) isPushedUp = true;
        if (length < touching) break;
    }
    if (rises && delta.y >= 0) dodge = AroundCorner(corner, length, leftHit, rightHit, fullLength);
}

// A rising body that only grazes a ceiling with its outermost ray slips past the edge.
float CharacterController2D::AroundCorner(Vector2 corner, float length, bool leftHit, bool rightHit,
                                          float fullLength) const {
    const std::uint32_t mask = platformMask & ~oneWayPlatformMask;
    const auto isBlocked = [&](float x, float reach) {
        return Physics::RayCast(corner + Vector2{x, 0}, {0, 1}, reach, mask).has_value();
    };
    if (leftHit == rightHit) return 0;
    // After a hit on the left, the ray on the right was shorter, if it was cast at all.
    if (leftHit && isBlocked(inset.x, fullLength)) return 0;
    const float inward = uprightSpacing * ConfigData::playerJumpDodgeCornerCorrectionFactor;
    if (isBlocked(leftHit ? inward : inset.x - inward, length)) return 0;
    return (leftHit ? 1.0f : -1.0f) * ConfigData::playerJumpDodgeCornerMovementSpeed;
}
