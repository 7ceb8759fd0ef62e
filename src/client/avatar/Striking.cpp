// How a strike or a throw looks, what face goes with it, and how long it takes to arrive.
#include "client/avatar/Player.h"
#include "client/looks/EffectAnimatorBrindle.h"
#include "client/view/Bullets.h"
#include "client/view/FlyingBlocks.h"
#include "client/world/WorldController.h"
#include "model/config/Avatar.h"
#include "model/config/CommonValues.h"
#include "model/config/Times.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Faces.h"
#include "model/config/rules/WornItems.h"
#include "model/player/PlayerData.h"

float Player::ThrowTime(Vector2i mapPoint) const {
    const Vector2 hand = topArmItem ? topArmItem->Position().XY() : GetPlayerCenterPoint();
    return ThrowBlock::GetTimeToWait(hand, WorldController::ConvertMapPointToWorldPoint(mapPoint));
}

float Player::HitTime(Vector2i mapPoint) const {
    const EffectAnimatorBrindle* flash = playerTopArmAnimator ? playerTopArmAnimator->effectAnimator.get() : nullptr;
    const bool shoots = ConfigData::GetBlockHandItemType(GetTopArmBlockType()) == HandItemType::Gun;
    return shoots && flash && flash->bullets
               ? flash->bullets->GetBulletLifeTime(WorldController::ConvertMapPointToWorldPoint(mapPoint))
               : ConfigData::timeToWaitHitEffectForBlocks;
}

void Player::ShowStrike(Vector2i mapPoint, float armAngle) {
    const Vector2 target = WorldController::ConvertMapPointToWorldPoint(mapPoint);
    if (ConfigData::ShouldWeaponDoLaserFromEyes(GetTopArmBlockType()) && playerTopArmAnimator) {
        playerTopArmAnimator->effectAnimator->Play(true, target);
        if (isLocalPlayer) ShowFaceNow(ConfigData::GetLaserFromEyesFaceAnimation());
    } else {
        PlayMainAnimation(AnimationNames::Hit, target, armAngle);
    }
    PlayPlayerHitAudio();
}

// --- Faces

AnimationNames Player::FaceFor(AnimationNames animation) const {
    const int face = myPlayerData ? myPlayerData->defaultFaceAnimationIndex : 0;
    return ConfigData::GetAnimationDefaultFacialExpression(animation, ConfigData::GetFaceAnimation(face),
                                                           isInvertedControls, -1);
}

bool Player::ShowFaceNow(AnimationNames face) {
    if (!playerHeadAnimator || !CanFaceChange() || GetCurrentHeadAnimation() == face) return false;
    playerHeadAnimator->Play(FaceUnderMask(face));
    return true;
}

void Player::ShowStrikingFace() {
    ShowFaceNow(ConfigData::ShouldWeaponDoLaserFromEyes(GetTopArmBlockType())
                    ? ConfigData::GetLaserFromEyesFaceAnimation()
                    : FaceFor(AnimationNames::Hit));
}

// The aimed tile is out of reach: the avatar only turns towards it and shows a face.
void Player::ChangeFaceToHitPointIsTooFar(Vector2i mapPoint) {
    ChangeFaceToHitPointIsTooFarWithTimeToKeepOn(mapPoint, 0);
}
void Player::ChangeFaceToHitPointIsTooFarWithTimeToKeepOn(Vector2i mapPoint, float seconds) {
    CheckIfShouldFlipPlayer(mapPoint);
    if (!CanFaceChange()) return;
    if (ShowFaceNow(FaceFor(ConfigData::forceKeepHeadAnimationWhenPlayerHitPointIsTooFar)) && seconds > 0) {
        playerHeadAnimator->SetKeepThisAnimationOnCooldownCounter(seconds);
        playerHeadAnimator->SetNotNearEnoughFaceAnimationIsOn(true);
    }
    SetPupilsDirection(CountPupilsDirection(mapPoint));
}
