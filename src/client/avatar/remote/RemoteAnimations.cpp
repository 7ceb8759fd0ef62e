// What another player's avatar shows: mostly what that player's own client says, adapted to whether the avatar is on
// the ground or in the air here.
#include "client/avatar/Player.h"
#include "client/avatar/movement/CharacterController2D.h"
#include "client/avatar/remote/SimpleRemoteInterpolation.h"
#include "client/looks/AnimatorBrindle.h"
#include "client/world/WorldController.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "model/config/Avatar.h"
#include "model/config/CommonValues.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Pick.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/player/PlayerData.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

using enum AnimationNames;

namespace {
bool IsPose(AnimationNames animation) { return IsOneOf(animation, {Invisible, SitInBath, SleepInBed, Sit, Sleep}); }
bool WearsWings(const Player& avatar) {
    const PlayerJumpMode mode = ConfigData::GetPlayerJumpModeForBlock(avatar.GetBackBlockType());
    return mode == PlayerJumpMode::Double || mode == PlayerJumpMode::Triple;
}
}  // namespace

// In worlds that forbid flying mounts, nobody is shown on one.
AnimationNames SimpleRemoteInterpolation::AllowedHere(AnimationNames animation) const {
    const bool isOnMount = animation >= MountFlyingIdle && animation <= MountFlyingSleep;
    const World* world = SessionState::world;
    return isOnMount && (!world || !world->IsFlyingMountAllowed()) ? Idle : animation;
}

void SimpleRemoteInterpolation::Show(AnimationNames animation, PlayerDirection eyes) {
    player->SetPupilsDirection(eyes);
    player->PlayMainAnimation(animation);
}

void SimpleRemoteInterpolation::KeepPose(AnimationNames pose) {
    wantedAnimation = pose;
    player->PlayMainAnimation(pose);
}

void SimpleRemoteInterpolation::HandleAnimations() {
    // Riders and anglers keep their bodies still: the arm shows what they are doing.
    const bool isToldByArm = player->IsFlyingMountActive() || player->IsFishing();
    currentAnimation = isToldByArm ? player->GetTopArmAnimator()->GetCurrentAnimation() : player->GetCurrentAnimation();
    if (IsOneOf(currentAnimation, {TakeHit, MountFlyingTakeHit}) && !player->IsAnimationOver()) return;
    if (IsOneOf(wantedAnimation, {Hit, HitMove, Shoot, ShootMove})) {
        cooldownToShowHitAnimation -= Clock::deltaTime;
        if (cooldownToShowHitAnimation > 0) return;
        cooldownToShowHitAnimation = ConfigData::GetCooldownToUseFist(player->cooldownToUseFistMultiplier);
        player->PlayMainAnimation(Hit, WorldController::ConvertMapPointToWorldPoint(hitMapPoint),
                                  player->CountRotatingTopArmAngle(hitMapPoint));
        return player->PlayPlayerHitAudio();
    }
    controller->isGrounded() ? ShowGroundedAnimation() : ShowAirborneAnimation();
}

void SimpleRemoteInterpolation::ShowGroundedAnimation() {
    const AnimationNames now = currentAnimation;
    switch (wantedAnimation) {
        case Idle:
        case FishingIdle:
            if (now != wantedAnimation) {
                player->StartBlockInteractionCheck();
                if (IsPose(now)) player->PlayMainAnimation(ConfigData::resetAnimationBeforeIdle);
            }
            if (!player->IsStriking()) player->SetPupilsDirection(PlayerDirection::Center);
            return player->PlayMainAnimation(Idle);
        case FishStrikes: return player->PlayMainAnimation(Idle);
        case Move:
            if (now != Move) Show(Move, PlayerDirection::Center);
            return;
        case TakeHit:
        case MountFlyingTakeHit:
            if (now == wantedAnimation) return;
            player->SetPupilsDirection(PlayerDirection::Center);
            return player->DoTakeHitStunnedAnimation(BlockType::None);
        default: break;
    }
    // Playing Idle doesn't end a pose, but lets the face change.
    if (now == wantedAnimation && IsOneOf(now, {Sit, SitInBath})) return player->PlayMainAnimation(Idle);
    if (now == wantedAnimation && IsOneOf(now, {Sleep, MountFlyingSleep, IdleCamouflage})) {
        player->PlayMainAnimation(Idle);
        if (player->GetCurrentAnimation() == Idle) player->PlayMainAnimation(now);
        return;
    }
    if (IsOneOf(now, {Furious, WoopWoop, Love, Cheer, FPalm, Dance, Troll, WerewolfExpression})) {
        isBodyExpressionWithFaceAnimationCalled = true;
        return player->PlayMainAnimation(Idle);
    }
    if (now == wantedAnimation || isBodyExpressionWithFaceAnimationCalled) return;
    Show(wantedAnimation, PlayerDirection::Center);
    using Layer = BlockSortingLayerType;
    const Layer layer = wantedAnimation == Sit          ? Layer::CollectableGems
                        : wantedAnimation == SleepInBed ? Layer::PropsWithAlpha
                        : wantedAnimation == SitInBath  ? Layer::PropsShadow
                                                        : player->currentPlayerSortingLayerType;
    if (layer != player->currentPlayerSortingLayerType) player->SetPlayerSortingOrderName(layer);
}

void SimpleRemoteInterpolation::ShowAirborneAnimation() {
    const float rise = wantedPosition.y - node->Position().y;
    const bool isMounted = player->IsFlyingMountActive();
    if (rise > 0.01f) {
        if (wantedAnimation == Idle && currentAnimation != Idle) return Show(Idle, PlayerDirection::Center);
        if (wantedAnimation == Idle || currentAnimation == Jump) return;
        isMounted ? player->PlayMainAnimation(wantedAnimation) : Show(Jump, PlayerDirection::Up);
    } else if (rise < -0.01f) {
        if (isMounted) return player->PlayMainAnimation(wantedAnimation);
        Show(player->isSwimming ? Fall : StartFall, PlayerDirection::Down);
    } else if (ConfigData::IsAnyDoor(player->currentPlayerPositionBelowBlockType) &&
               !IsOneOf(wantedAnimation, {Jump, StartFall, Fall, Swim, currentAnimation})) {
        Show(wantedAnimation, PlayerDirection::Center);
    }
}

void SimpleRemoteInterpolation::ShowSurroundings() {
    if (player->isSwimming && !isDead) player->HoldBreath();
    if (std::exchange(wasSwimming, player->isSwimming) && !player->isSwimming) player->ReleaseBreath();
    player->ShowDepth();
    if (player->isRocketActive || (wantedAnimation == FallParachute && player->velocity.y < 0)) {
        player->ActivateBackParticleSystem(false);
    } else if (!WearsWings(*player)) {
        player->DeactivateBackParticleSystem();
    }
}

// Hides sparks and auras in beds and baths, and feathers there and on seats.
void SimpleRemoteInterpolation::CheckParticles(AnimationNames next) {
    if (!player->myPlayerData) return;
    const auto lies = [](AnimationNames animation) { return IsOneOf(animation, {SleepInBed, SitInBath}); };
    if (lies(next)) {
        player->DeactivateNeckParticleSystem();
        player->DeactivatePotionEffect();
    } else if (lies(currentAnimation)) {
        player->ActivateNeckParticleSystem();
        player->InitPotionEffects();
    }
    if (next == SleepInBed)
        player->DeactivateEyeParticleSystem();
    else if (currentAnimation == SleepInBed)
        player->ActivateEyeParticleSystem();

    if (!WearsWings(*player)) return;
    if (lies(next) || next == Sit)
        player->DeactivateBackParticleSystem();
    else if (lies(currentAnimation) || currentAnimation == Sit)
        player->ActivateBackParticleSystem(false);
}
