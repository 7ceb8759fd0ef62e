// The tiles around the avatar, looked up once a step for everything that depends on them.
#include "client/avatar/Player.h"
#include "client/avatar/movement/CharacterController2D.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/transport/SessionState.h"
#include "model/world/PositionConversions.h"
#include "model/world/World.h"

using PositionConversions::ConvertWorldPointToMapPoint;

namespace {
constexpr Vector2 body = CharacterController2D::bodySize;

// The tile at a point; if there is nothing, the one at that edge of the body, or at the opposite one.
template <class F>
Vector2i Probe(Vector2 point, Vector2 toEdge, F isSomethingAt) {
    for (const Vector2 place : {point, point + toEdge, point - toEdge}) {
        const Vector2i tile = ConvertWorldPointToMapPoint(place);
        if (isSomethingAt(tile)) return tile;
    }
    return ConvertWorldPointToMapPoint(point);
}
}  // namespace

void Player::SetCurrentPlayerPositions() {
    const World* world = SessionState::world;
    if (!world) return;
    const auto isBlock = [&](Vector2i p) {
        return !ConfigData::ShouldHandleLikeNoneBlockInPlayerPositionChecks(world->GetBlockType(p));
    };
    const auto isWater = [&](Vector2i p) { return world->GetBlockWaterType(p) != BlockType::None; };
    // The trailing edge comes first: the avatar still stands on the block that it is leaving.
    const Vector2 aside{(body.x / 2 - 0.001f) * (velocity.x > 0 ? -1.0f : 1.0f), 0};
    const Vector2 upward{0, body.y / 2 * (velocity.y > 0 ? -1.0f : 1.0f)};
    const Vector2 feet = node->Position().XY();
    const Vector2 here = feet + Vector2{0, tileSize * 0.5f}, up{0, tileSize}, right{tileSize, 0};

    currentPlayerMapPoint = ConvertWorldPointToMapPoint(here);
    currentPlayerPositionBlockType = world->GetBlockType(currentPlayerMapPoint);
    currentPlayerPositionBlockWaterType = world->GetBlockWaterType(currentPlayerMapPoint);
    currentPlayerAboveMapPoint = Probe(here + up, aside, isBlock);
    currentPlayerPositionAboveBlockType = world->GetBlockType(currentPlayerAboveMapPoint);
    currentPlayerBelowMapPoint = Probe(here - up, aside, isBlock);
    currentPlayerPositionBelowBlockType = world->GetBlockType(currentPlayerBelowMapPoint);
    if (!isLocalPlayer) return;

    currentPlayerAboveWaterMapPoint = Probe(here + up, aside, isWater);
    currentPlayerPositionAboveBlockWaterType = world->GetBlockWaterType(currentPlayerAboveWaterMapPoint);
    currentPlayerRightMapPoint = Probe(here + right, upward, isBlock);
    currentPlayerPositionRightBlockType = world->GetBlockType(currentPlayerRightMapPoint);
    currentPlayerLeftMapPoint = Probe(here - right, upward, isBlock);
    currentPlayerPositionLeftBlockType = world->GetBlockType(currentPlayerLeftMapPoint);
}

BlockType Player::GetBelowBlockTypeWithCollider() const {
    const World* world = SessionState::world;
    if (!world || ConfigData::DoesBlockHaveCollider(currentPlayerPositionBelowBlockType))
        return currentPlayerPositionBelowBlockType;
    const Vector2i below = currentPlayerBelowMapPoint;
    const bool standsLeft = node->Position().x < float(below.x) * tileSize;
    const int column = standsLeft ? std::max(below.x - 1, 0) : std::min(below.x + 1, world->worldSizeX - 1);
    return world->GetBlockType({column, below.y});
}

bool Player::IsPlayerInMapPoint(Vector2i mapPoint) const {
    const Vector2 feet = node->Position().XY() + Vector2{0, 0.00001f};
    for (const float height : {0.0f, body.y / 2})
        for (const float aside : {body.x / 2, -body.x / 2})
            if (ConvertWorldPointToMapPoint(feet + Vector2{aside, height}) == mapPoint) return true;
    return false;
}

bool Player::IfPlayerIsInMapPointCanBlockBeThere(Vector2i mapPoint, BlockType blockType) const {
    return !ConfigData::DoesBlockHaveCollider(blockType) || ConfigData::IsBlockColliderOneWay(blockType) ||
           !IsPlayerInMapPoint(mapPoint);
}
