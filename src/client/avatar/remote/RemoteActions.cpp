// What other players do, shown on their avatars when the server relays it.
#include "client/audio/AudioManager.h"
#include "client/audio/SoundType.h"
#include "client/avatar/Companions.h"
#include "client/avatar/Player.h"
#include "client/avatar/Strike.h"
#include "client/avatar/remote/SimpleRemoteInterpolation.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/hud/NotificationController.h"
#include "client/world/WorldController.h"
#include "engine/scene/Node.h"
#include "model/config/Audio.h"
#include "model/config/Avatar.h"
#include "model/config/CommonValues.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/rules/Traps.h"
#include "model/config/rules/WornItems.h"
#include "model/player/PlayerData.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

PlayerData* SimpleRemoteInterpolation::DoHitAnimation(Vector2i mapPoint, int randomHitTextIndex) {
    if (!IsReady()) return player ? player->myPlayerData.Get() : nullptr;
    const BlockType weapon = player->GetTopArmBlockType();
    if (currentAnimation != AnimationNames::Hit || hitMapPoint != mapPoint) {
        hitMapPoint = mapPoint;
        player->ShowStrike(mapPoint, player->CountRotatingTopArmAngle(mapPoint));
        player->SetPupilsDirection(player->CountPupilsDirection(mapPoint));
        cooldownToShowHitAnimation = ConfigData::GetCooldownToUseFist(player->cooldownToUseFistMultiplier) * 1.5f;
    }
    const std::string text = ConfigData::GetRandomHitText(weapon, randomHitTextIndex);
    if (!text.empty() && ControllerHelper::notificationController)
        ControllerHelper::notificationController->MakeRandomHitTextNotification(mapPoint, text, weapon);
    return player->myPlayerData;
}

void SimpleRemoteInterpolation::DoTakeHitFromOtherPlayerAnimation(const std::string& strikerUserID,
                                                                  bool doVelocityChange, BlockType topArmBlockType,
                                                                  int battleDamage, float healthBarValue) {
    if (!IsReady() || !node->IsActive() || currentAnimation == AnimationNames::TakeHit ||
        currentAnimation == AnimationNames::MountFlyingTakeHit)
        return;
    player->TakeHitFromOtherPlayer(strikerUserID, doVelocityChange, false, topArmBlockType, battleDamage,
                                   isDead ? -1 : healthBarValue);
}

void SimpleRemoteInterpolation::DoThrowBlockAnimation(SelectedTool tool, BlockType blockType, Vector2i mapPoint) {
    if (!IsReady() || isDead) return;
    player->ThrowItem(blockType, tool, WorldController::ConvertMapPointToWorldPoint(mapPoint));
    cooldownToShowHitAnimation = ConfigData::GetCooldownToUseFist(player->cooldownToUseFistMultiplier) * 2.5f;
}

void SimpleRemoteInterpolation::Recall(BlockType recalled, Vector2i mapPoint) {
    if (IsReady()) ControllerHelper::worldController->MakeRecallAnimation(recalled, mapPoint, *player);
}

void SimpleRemoteInterpolation::DoDyingAnimation(BlockType cause, Vector2i causeMapPoint) {
    if (!IsReady() || isDead) return;
    isDead = skipNextNoneAnimation = true;
    player->DeactivateInvertedControls();
    player->DeactivateSkinColorByWeapon();
    player->BeginSpecialDying(cause);
    const bool explodes = player->myPlayerData && player->myPlayerData->GetIsPerkActive(PerksType::ExplodingGuts);
    player->SetFacialExpression(AnimationNames::FaceDying, 3);
    player->PlayMainAnimation(AnimationNames::Dying);
    currentAnimation = AnimationNames::Dying;  // so that SetTransform lets the body fall on
    player->ShowDeath(explodes);
    if (explodes) HurtLocalPlayerByExplosion();
    player->HideWrench();
    player->ShowExplosion(cause, causeMapPoint);
    player->StopAllBarRoutines();
    player->HideHealthBar();

    const DateTime now = BrindleTime::Get();
    if (now.ticks <= nextAllowedOtherPlayerDyingAudioTicks) return;
    nextAllowedOtherPlayerDyingAudioTicks = now.AddSeconds(ConfigData::canPlayOtherPlayerDyingAudioTimeSeconds).ticks;
    player->PlayDyingSound();
}

// Throws the local player back if close enough, and hurts them in a battle.
void SimpleRemoteInterpolation::HurtLocalPlayerByExplosion() {
    const WorldController* world = ControllerHelper::worldController;
    Player* local = world ? world->player.Get() : nullptr;
    if (!local || !MayStrikePlayerAt(player->GetPlayerMapPoint()) || !MayFight(*player, *local) ||
        Distance(local->GetPlayerCenterPoint(), player->GetPlayerCenterPoint()) >= PerkData::explodingGuts_Distance)
        return;
    const Vector2i here = player->GetPlayerMapPoint();
    const bool isBattle =
        SessionState::world->IsBattleOn(here) && SessionState::world->IsBattleOn(local->GetPlayerMapPoint());
    local->HitPlayerFromPlayerDyingExplosion(isBattle ? PerkData::explodingGuts_Damage : 0, here,
                                             player->GetPlayerCenterPoint(), userID);
}

void SimpleRemoteInterpolation::ActivateOutPortal(Vector2i mapPoint) {
    const World* world = SessionState::world;
    if (!player || !world) return;
    wantedPosition = WorldController::ConvertPlayerMapPointToWorldPoint(mapPoint);
    node->SetPosition(wantedPosition);
    const BlockType block = world->GetBlockType(mapPoint);
    if (!ConfigData::IsBlockPortal(block)) return;
    player->StopAllBarRoutines();
    player->HideHealthBar();
    player->ActivatePortalOutAnimation(block);
    if (block == BlockType::EntrancePortal)
        ControllerHelper::worldController->ActivateEntrancePortalAnimation(mapPoint);
}

void SimpleRemoteInterpolation::PlayAudio(int soundType, BlockType blockType) {
    if (!player || soundType < 0 || soundType >= int(SoundType::NONE)) return;
    const auto type = SoundType(soundType);
    switch (type) {
        case SoundType::PlayerJump: return player->PlayJumpSound(blockType);
        case SoundType::PlayerRocketEmpty:  // as loud as the local player's own
            AudioManager::Play(type, blockType);
            return;
        case SoundType::BadBowels:
            if (!player->myPlayerData || !player->myPlayerData->GetIsPerkActive(PerksType::BadBowels)) return;
            player->PlayEffect(AvatarEffect::BadBowels);
            break;
        case SoundType::GotHitFromBlock:
            if (ConfigData::ShouldCausePulseAnimationPlayerHead(blockType)) player->CausePulseAnimationPlayerHead();
            player->PlayMainAnimation(player->IsFlyingMountActive() ? AnimationNames::MountFlyingTakeHit
                                                                    : AnimationNames::TakeHit);
            break;
        case SoundType::GotHitFromAIEnemy:  // where blockType is the enemy's kind
            AudioManager::Play(type, AIEnemyType(blockType), player->DistanceFromLocalPlayer());
            return;
        default: break;
    }
    player->PlaySound(type, blockType);
}

void SimpleRemoteInterpolation::ActivateBackParticleSystem() {
    if (player && ConfigData::GetPlayerJumpModeForBlock(player->GetBackBlockType()) == PlayerJumpMode::LongJump)
        player->ActivateBackParticleSystem(false);
}

void SimpleRemoteInterpolation::ShowFaceAnimation(AnimationNames animation) {
    if (!IsReady()) return;
    player->DoFaceExpression(animation);
    player->PlayMainAnimation(AnimationNames::Idle);
}
void SimpleRemoteInterpolation::DoWalkByAnimationToPlayer(AnimationNames animation) {
    if (IsReady()) player->DoWalkByAnimationToPlayerFaceExpression(animation);
}
void SimpleRemoteInterpolation::PlayFamiliarAnimation(FamiliarAnimationNames animation) {
    if (player && Familiars::GetFamiliarCurrentAnimation(*player) != animation)
        Familiars::PlayFamiliarAnimation(*player, animation);
}

bool SimpleRemoteInterpolation::IsReady() const { return player && player->isAwakeDone && player->isStartDone; }
