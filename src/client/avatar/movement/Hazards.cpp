// What hurts the avatar where it stands, and what pushes it: wind, lifts and deflectors.
#include "client/audio/SoundType.h"
#include "client/avatar/Player.h"
#include "client/avatar/movement/CharacterController2D.h"
#include "client/avatar/movement/Steps.h"
#include "client/session/ControllerHelper.h"
#include "client/world/Wind.h"
#include "client/world/WorldController.h"
#include "engine/scene/Clock.h"
#include "model/config/Avatar.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/config/rules/Traps.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/world/PositionConversions.h"

void Player::CheckHurtingBlocks() {
    const BlockType here = currentPlayerPositionBlockType;
    takeHitFromInstaDamageBlockCooldown = std::max(takeHitFromInstaDamageBlockCooldown - Clock::deltaTime, 0.0f);
    if (isDead || takeHitFromInstaDamageBlockCooldown > 0 || !ConfigData::IsBlockInstaDamageBlock(here)) return;
    takeHitFromInstaDamageBlockCooldown = ConfigData::takeHitFromInstaDamageBlockCooldownTime;
    if (HitPlayerFromBlock(here, currentPlayerMapPoint, false)) return;
    if (ConfigData::ShouldCausePulseAnimationPlayerHead(here)) CausePulseAnimationPlayerHead();
    TellAndPlaySound(SoundType::GotHitFromBlock, here);
    DoTakeHitStunnedAnimation(here);
}

// Applies the hit by a hot block that AskForHit has noted in this step.
void Player::CheckRequestedHit() {
    const BlockType block = hitFromBlockBlockType;
    if (block == BlockType::None || HitPlayerFromBlock(block, hitFromBlockMapPoint, false)) return;
    StunUntilGrounded();
    DoTakeHitStunnedAnimation(block);
}

void Player::CheckTraps() {
    const CharacterController2D& controller = *playerCharacterController2D;
    constexpr Vector2 body = CharacterController2D::bodySize;
    const Vector2 feet = node->Position().XY();
    // The distance between the facing sides of trap and body. It only matters if they don't touch.
    const auto gapTo = [&](Vector2i trap, Vector2 side) {
        const Vector2 surface = WorldController::ConvertMapPointToWorldPoint(trap) + side * (tileSize * 0.5f);
        const Vector2 edge{feet.x - side.x * body.x / 2, side.y < 0 ? feet.y + body.y : feet.y};
        return std::abs(side.x != 0 ? surface.x - edge.x : surface.y - edge.y);
    };
    struct {
        BlockType block;
        Vector2i mapPoint;
        BlockDirection facing;
        bool touches;
        float gap;
    } const around[] = {
        {currentPlayerPositionBlockType, currentPlayerMapPoint, BlockDirection::None, true, 0},
        {currentPlayerPositionBelowBlockType, currentPlayerBelowMapPoint, BlockDirection::Up, controller.isGrounded(),
         gapTo(currentPlayerBelowMapPoint, {0, 1})},
        {currentPlayerPositionRightBlockType, currentPlayerRightMapPoint, BlockDirection::Left, controller.isRighted(),
         gapTo(currentPlayerRightMapPoint, {-1, 0})},
        {currentPlayerPositionLeftBlockType, currentPlayerLeftMapPoint, BlockDirection::Right, controller.isLefted(),
         gapTo(currentPlayerLeftMapPoint, {1, 0})},
        {currentPlayerPositionAboveBlockType, currentPlayerAboveMapPoint, BlockDirection::Down, controller.isHeaded(),
         gapTo(currentPlayerAboveMapPoint, {0, -1})},
    };
    const World& world = *SessionState::world;
    for (const auto& each : around) {
        if (isDead) return;
        if (ConfigData::GetBlockEffectSpriteAnimationType(each.block) != SpriteAnimationType::Trap ||
            ConfigData::IsBlockDamageBeamTrap(each.block))
            continue;
        const WorldItem trap = world.GetWorldItemData(each.mapPoint);
        if (!trap || !trap->isAnimationOn || !trap->doDamageNow || trap->blockDirection != each.facing) continue;
        const bool hurtsByTouch =
            each.facing != BlockDirection::None && ConfigData::ShouldTrapCauseTouchDamage(each.block);
        if (hurtsByTouch && !each.touches && each.gap > ConfigData::GetTouchDamageTrapDamageDistance(each.block))
            continue;
        if (HitPlayerFromBlock(each.block, each.mapPoint, true) || !hurtsByTouch) continue;
        StunUntilGrounded();
        DoTakeHitStunnedAnimation(each.block);
    }
    const BlockType beam = world.GetActiveDamageBeamBlockType(currentPlayerMapPoint);
    if (!isDead && beam != BlockType::None) HitPlayerFromBlock(beam, currentPlayerMapPoint, true);
}

// --- Pushes

void Player::ApplyOutsideForces() {
    Vector2 wind = Wind::At(*SessionState::world, node->Position().XY(), IsGrounded());
    if (ConfigData::fpsSetting == FPSSetting::FPS60) {
        // The drag that follows takes more from one push at 30 steps a second than from two at 60.
        const float drag = std::min((IsGrounded() ? groundDamping : inAirDamping) * Clock::deltaTime, 0.5f);
        wind.x *= (1 - 2 * drag) / (1 - drag);
    }
    velocity += wind;
    if (wind != Vector2()) GetOutOfPose(AnimationNames::Move);  // wind ends sitting, lying and hiding
    Lift();
    Deflect();
}

void Player::Lift() {
    const BlockType here = currentPlayerPositionBlockType, below = currentPlayerPositionBelowBlockType;
    const auto lifts = [&](BlockType block, Vector2i mapPoint) {
        if (!ConfigData::IsBlockElevator(block)) return false;
        if (block == BlockType::Elevator || block == BlockType::AlienElevator) return true;
        const WorldItem item = SessionState::world->GetWorldItemData(mapPoint);  // these can be switched
        return item && item->isAnimationOn &&
               (!ConfigData::IsBlockSpeedBoost(block) || item->blockDirection == BlockDirection::Up);
    };
    BlockType lift = BlockType::None;
    if (lifts(here, currentPlayerMapPoint))
        lift = here;
    else if (lifts(below, currentPlayerBelowMapPoint) && IsPlayerInMapPoint(currentPlayerBelowMapPoint))
        lift = below;
    if (lift == BlockType::None) return;
    velocity.y = Lerp(velocity.y, ConfigData::GetElevatorYForce(lift), Clock::deltaTime);
    using enum AnimationNames;
    const AnimationNames now = GetCurrentAnimation();
    if (now == AnimationNames::Move || now == HitMove || now == ShootMove || now == None) PlayMainAnimation(Fall);
}

void Player::Deflect() {
    using namespace ConfigData;
    constexpr int reach = 6;
    const World& world = *SessionState::world;
    Vector2 push;
    for (const BlockType type : {BlockType::Deflector, BlockType::DeflectorSuper})
        for (const Vector2i mapPoint : world.GetMapPointsOfBlockType(type)) {
            const Vector2i tiles = mapPoint - currentPlayerMapPoint;
            if (std::abs(tiles.x) > reach || std::abs(tiles.y) > reach) continue;
            const WorldItem item = world.GetWorldItemData(mapPoint);
            if (!item || !item->isAnimationOn) continue;
            const Vector2 way = GetPlayerCenterPoint() - WorldController::ConvertMapPointToWorldPoint(mapPoint);
            const DeflectorForces forces = GetDeflectorForces(type, fpsSetting);
            const float distance = way.Length(), core = forces.maxForceRange;
            if (distance > forces.range + core) continue;
            const float force = IsGrounded() ? forces.forceGrounded : forces.force;
            const float most = IsGrounded() ? forces.maxForceGrounded : forces.maxForce;
            push += way.Normalized() * (distance < core ? Lerp(most, force, distance / core)
                                                        : Lerp(force, 0, (distance - core) / forces.range));
        }
    if (push == Vector2()) return;
    velocity = Lerp(velocity, push, Clock::deltaTime);
    GetOutOfPose(AnimationNames::Move);
}
