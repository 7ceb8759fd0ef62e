// Which animation each part of the body plays, and which face goes with it. Callers ask for one animation of the whole
// body, and never drive the parts one by one.
#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/avatar/movement/CharacterController2D.h"
#include "client/avatar/remote/SimpleRemoteInterpolation.h"
#include "client/looks/PlayerLooks.h"
#include "client/view/FlyingBlocks.h"
#include "client/world/WorldController.h"
#include "features/fishing/Fishing.h"
#include "model/config/Avatar.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarAnimations.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/config/rules/Faces.h"
#include "model/config/rules/Pick.h"
#include "model/config/rules/WornItems.h"
#include "model/player/PlayerData.h"

using enum AnimationNames;

namespace {
bool IsCatching(AnimationNames animation) {
    return IsOneOf(animation, {FishStrikes, HookFish, FightWithFish, FishCaught});
}
bool IsFlyingPose(AnimationNames animation) { return animation >= MountFlyingIdle && animation <= MountFlyingSleep; }
}  // namespace

// --- What it shows

AnimationNames Player::GetCurrentAnimation() const {
    return playerTorsoAnimator ? playerTorsoAnimator->GetCurrentAnimation() : Idle;
}
AnimationNames Player::GetCurrentHeadAnimation() const {
    return playerHeadAnimator ? playerHeadAnimator->GetCurrentAnimation() : FaceHappy;
}
bool Player::IsAnimationOver() const { return !playerTorsoAnimator || !playerTorsoAnimator->GetShouldPlayToEnd(); }
bool Player::IsStriking() const {
    return playerTopArmAnimator && playerTopArmAnimator->GetShouldPlayToEnd() &&
           IsOneOf(playerTopArmAnimator->GetCurrentAnimation(), {Hit, Shoot});
}
void Player::GetOutOfPose(AnimationNames into) {
    if (IsOneOf(GetCurrentAnimation(), {Sit, Invisible, SleepInBed, SitInBath})) PlayMainAnimation(into);
}
// Other players' animations tell whether they hold it open.
bool Player::HoldsParachute() const {
    if (isLocalPlayer) return jumpButton;
    const auto* remote = node->GetComponent<SimpleRemoteInterpolation>();
    return remote && remote->GetWantedAnimation() == FallParachute;
}

// --- The whole body

void Player::PlayMainAnimation(AnimationNames animation, Vector2 target, float rotatingTopArmAngle) {
    if (!isStartDone) MyStart();
    if (!looks || !myPlayerData) return;
    const AvatarBody& body = looks->body;
    const AnimationNames shown = GetCurrentAnimation();
    const bool hasInput = useButton || rightButton || leftButton || jumpButton;

    if (animation == Invisible) {
        GetUp(shown);  // other players' avatars may go straight from a chair into a hiding place
        body.torso->SetCurrentAnimation(Invisible);
        wrapper->SetActive(false);
        return ShowLabels(false);
    }
    if (!wrapper->IsActiveSelf() && !(animation == Idle && shown == Invisible)) {
        wrapper->SetActive(true);
        ShowLabels(true);
    }
    if (animation != Idle || hasInput) GetUp(shown);
    if (Worn(AnimationHotSpots::Eyeballs) == BlockType::ContactLensesFrost) ShowFrostInEyes(shown);
    Landed(animation, shown);
    if (animation == Idle && StaysAsItIs(shown, hasInput)) return;
    if (isLocalPlayer && doBlocksNeedInputAfterReserved) LeaveReservedPlace(animation, shown);

    PartTargets targets = TargetsFor(animation);
    PlayParts(targets, animation, target, rotatingTopArmAngle);
    if ((shown == SleepInBed) != (animation == SleepInBed))
        lastPlayerDirection == Direction::Left ? FlipToLeft() : FlipToRight();
    ShowFaceOf(animation);
    HeadHelperResetCalls();
}

// Seated, asleep and fishing avatars stay so until the player does something.
bool Player::StaysAsItIs(AnimationNames shown, bool hasInput) {
    if (!hasInput && IsOneOf(shown, {Sit, SitInBath})) {
        PlayMainAnimationHeadHelper(false, Idle);
        HeadHelperResetCalls();
        return true;
    }
    if (!hasInput && IsOneOf(shown, {Invisible, SleepInBed})) return true;
    const AnimationNames arm = playerTopArmAnimator->GetCurrentAnimation();
    if (!IsCatching(arm) && arm != FishingIdle) return false;
    if (fishingState == FishingState::WaitingFish && ConfigData::IsAnimationTalkAnimation(wantedFace.animation))
        CanFaceChange() ? PlayMainAnimationHeadHelper(false, Idle)
                        : AvatarFace::ShowFixed(*playerHeadAnimator, WornItems());
    HeadHelperResetCalls();
    return true;
}

Player::PartTargets Player::TargetsFor(AnimationNames asked) const {
    const bool isThrown = asked == ThrowBlock;
    AnimationNames animation = isThrown ? Hit : asked;
    const BlockType weapon = Worn(AnimationHotSpots::TopArmItem);
    const bool isGun = ConfigData::GetBlockHandItemType(weapon) == HandItemType::Gun;
    const bool isMounted = IsFlyingMountActive();

    PartTargets targets;
    const auto all = [&](AnimationNames each) {
        targets.torso = targets.topArm = targets.others = targets.back = each;
    };
    all(animation);
    if (isMounted) {
        const bool steers =
            jumpButton || jumpButtonDown || rightButton || rightButtonDown || leftButton || leftButtonDown;
        const AnimationNames flying = steers ? MountFlyingWithInput : MountFlying;
        if (animation == Hit) {
            all(flying);
            targets.topArm = !isThrown && isGun ? Shoot : Hit;
            targets.restart = true;
            animation = flying;
        } else if (!IsOneOf(animation, {MountFlyingTakeHit, MountFlyingSleep}) &&
                   (isLocalPlayer || !IsFlyingPose(animation))) {
            animation = flying;
            all(flying);
        }
    }
    if (ConfigData::IsBlockTypeWings(GetBackBlockType()) && targets.back == AnimationNames::Jump) {
        targets.back = JumpWings;
        targets.restart = true;
    }

    if (IsCatching(animation)) {
        targets.torso = targets.others = targets.back = Idle;
    } else if (animation == Hit) {
        if (!isThrown && isGun) all(Shoot);
        if (velocity.x != 0 && IsGrounded()) {
            targets.torso = !isThrown && isGun ? ShootMove : HitMove;
            targets.legs = HitMove;
        }
        targets.restart = true;
    } else if (!isMounted && (animation != Idle || !playerTopArmAnimator->GetShouldPlayToEnd())) {
        if (const AnimationNames holds = AvatarBody::HoldingPose(weapon, animation); holds != None)
            targets.topArm = holds;
    }
    if (targets.legs == None) targets.legs = targets.others;
    return targets;
}

void Player::PlayParts(const PartTargets& targets, AnimationNames asked, Vector2 target, float angle) {
    const AvatarBody& body = looks->body;
    const auto play = [&](AnimatorBrindle* part, AnimationNames wanted, bool restart) {
        if (!part->ShouldPlay(wanted, true, restart)) return false;
        part->Play(wanted, target);
        return true;
    };
    didTorsoChangeAnimation = play(body.torso, targets.torso, targets.restart);
    const bool isGun = ConfigData::GetBlockHandItemType(Worn(AnimationHotSpots::TopArmItem)) == HandItemType::Gun;
    if (didTorsoChangeAnimation || asked != AnimationNames::Move) {
        if (body.topArm->ShouldPlay(targets.topArm, true, targets.restart)) {
            RotateTopArm(angle);
            body.topArm->Play(targets.topArm, target);
            ThrowOrShowItem(asked == ThrowBlock);
        }
        play(body.bottomArm, targets.others, targets.restart);
        const bool isRunningHit = targets.legs == HitMove;
        play(body.legs, targets.legs, targets.restart && (!isRunningHit || body.legs->IsSameAnimation(Hit)));
        if (ConfigData::ShouldPlayBackAnimation(GetBackBlockType(), GetCurrentAnimation()))
            play(body.back, targets.back, targets.restart);
    }
    if (isGun && !isForceTopArmRotateDone && rotatingTopArmAngle != angle && !body.topArm->IsSameAnimation(Shoot))
        RotateTopArm(angle);
}

// The hand is empty while the thrown item is in the air.
void Player::ThrowOrShowItem(bool isThrown) {
    AnimatorBrindle::Slot* held = playerTopArmAnimator->FindSlot(AnimationHotSpots::TopArmItem);
    if (held) held->picture.visible = !isThrown;
    if (!isThrown || throwBlocks.empty()) return;
    throwBlocksIndex = (throwBlocksIndex + 1) % int(throwBlocks.size());
    if (auto* flying = throwBlocks[std::size_t(throwBlocksIndex)].Get())
        flying->ThrowBlockToTarget(throwBlockBlockType, topArmItem->Position().XY(), throwBlockTargetPosition,
                                   throwBlockSelectedTool == SelectedTool::SetSeed);
    PlaySound(SoundType::ThrowBlock);
}

void Player::GetUp(AnimationNames shown) {
    const bool lay = IsOneOf(shown, {SitInBath, SleepInBed});
    if (!lay && shown != Sit) return;
    SetPlayerSortingOrderName(BlockSortingLayerType::Player);
    const PlayerJumpMode back = ConfigData::GetPlayerJumpModeForBlock(GetBackBlockType());
    if (back == PlayerJumpMode::Double || back == PlayerJumpMode::Triple) ActivateBackParticleSystem(false);
    if (!lay) return;
    ActivateNeckParticleSystem();
    InitPotionEffects();
    ActivatePoisonedParticleSystem();
}

void Player::ShowFrostInEyes(AnimationNames shown) {
    AvatarEyes::AreShut(GetCurrentHeadAnimation(), shown) ? DeactivateEyeParticleSystem() : ActivateEyeParticleSystem();
}

void Player::Landed(AnimationNames animation, AnimationNames shown) {
    if (!IsGrounded() || animation == shown || !IsOneOf(shown, {StartFall, AnimationNames::Fall, FallParachute}))
        return;
    if (std::exchange(skipFirstFallPlayerDust, false)) return;
    if (IsFlyingMountActive() || !looks->playerDust->CanActivate()) return;
    const BlockType ground = GetBelowBlockTypeWithCollider(), shoes = Worn(AnimationHotSpots::Shoes);
    PlayDust(node->Position().XY(), ground);
    AudioManager::Play(SoundType::PlayerLanding, ConfigData::GetBlockMaterialClass(ground), DistanceFromLocalPlayer());
    if (ConfigData::ShouldDoExtraStepJumpOrLandingAudio(shoes)) PlaySound(SoundType::PlayerLandingExtra, shoes);
}

void Player::ResetAnimationsToIdle() {
    if (!looks) return;
    if (myPlayerData) SetFacialExpression(ConfigData::GetFaceAnimation(myPlayerData->defaultFaceAnimationIndex), 0);
    for (AnimatorBrindle* part : looks->body.All()) part->ResetShouldPlayToEnd();
    PlayMainAnimation(ConfigData::resetAnimationBeforeIdle);
    PlayMainAnimation(Idle);
    SetPupilsDirection(Direction::Center);
    SetPupils();
}

// --- The face

bool Player::CanFaceChange() const { return AvatarFace::CanChange(WornItems()); }
AnimationNames Player::FaceUnderMask(AnimationNames wanted) const { return AvatarFace::UnderMask(WornItems(), wanted); }

void Player::ShowFaceOf(AnimationNames animation) {
    if (!CanFaceChange()) return AvatarFace::ShowFixed(*playerHeadAnimator, WornItems());
    if (fishingState != FishingState::NoFishing && animation != FUUU) return;
    if (ConfigData::ShouldPlayAnimationFaceFromTorsoAnimation(GetCurrentAnimation())) return;
    PlayMainAnimationHeadHelper(didTorsoChangeAnimation, animation);
}

void Player::PlayMainAnimationHeadHelper(bool didTorsoChange, AnimationNames animation) {
    AnimatorBrindle* head = playerHeadAnimator;
    if (!head) return;
    if (wantedFace.IsNewOneDue(*head, animation, didTorsoChange))
        wantedFace.Take(*head, myPlayerData ? FaceUnderMask(FaceFor(animation)) : FaceHappy);
    const bool isNew = wantedFace.ShouldPlay(*head);
    if (isNew) {
        if (!CanFaceChange()) {
            head->Play(FaceUnderMask(ConfigData::playerHeadAnimationWhenMaskShouldNotChangeIt), {}, wantedFace.seconds);
        } else if (Fishing::IsFishStrikeActive(*this) && !ConfigData::IsAnimationTalkAnimation(wantedFace.animation)) {
            Fishing::PlayFishingHeadAnimation(*this, FaceJump2, wantedFace.seconds);
        } else {
            if (GetCurrentAnimation() == MountFlying && isSwimming && IsGrounded())
                wantedFace.animation = FaceHoldBreath;
            head->Play(wantedFace.animation, {}, wantedFace.seconds);
        }
    }
    wantedFace.Hold(*head, isNew);
}

void Player::HeadHelperResetCalls() { wantedFace.EndCall(playerHeadAnimator); }

// The next animation of the body shows the face, and keeps it for `forceKeepOnTime` seconds.
void Player::SetFacialExpression(AnimationNames animation, float forceKeepOnTime) {
    if (!myPlayerData) return;
    const bool isWolf = myPlayerData->playerCostumeType == PlayerCostumeType::Werewolf;
    wantedFace.Ask(FaceUnderMask(animation == FaceDying && isWolf ? FaceWerewolfDying1 : animation), forceKeepOnTime);
}
