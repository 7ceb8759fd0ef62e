// What hurts an avatar. The client decides about damage from blocks, enemies and explosions itself and reports it; for
// hits by other players the server has decided.
#include "base/Random.h"
#include "client/audio/SoundType.h"
#include "client/avatar/Player.h"
#include "client/avatar/health/DeathStatistics.h"
#include "client/avatar/movement/CharacterController2D.h"
#include "client/avatar/movement/Steps.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ControllerHelper.h"
#include "client/view/HitEffectAnimation.h"
#include "client/world/WorldController.h"
#include "engine/scene/Clock.h"
#include "features/enemies/Enemies.h"
#include "model/config/Avatar.h"
#include "model/config/CommonValues.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/rules/WornItems.h"
#include "model/data/AIEnemyConfigData.h"
#include "model/player/Condition.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/BlockRequests.h"
#include "model/requests/HarmRequests.h"
#include "model/world/enemies/AIBase.h"

using enum BlockType;

namespace {
constexpr BlockSet stunning{ZombieTrap,        FireBallShooterTrap, NetherFireBallShooterTrap,
                            LaserShooterTrap,  SlimeShooterTrap,    ZombieTrapRed,
                            AlienTentacleTrap, AlienTurret,         FireballTriggerTrap,
                            PirateCannon,      HalloweenCannon};
constexpr BlockSet lasting{PoisonTrap,         LabPoisonTrap,       AlienPoisonPlant, FlameConstantTrap,
                           PoisonConstantTrap, TeslaSphereConstant, FrostConstantTrap};
}  // namespace

bool Player::HitPlayerFromBlock(BlockType block, Vector2i mapPoint, bool shouldEndDamageFromTrap) {
    const bool poisons = ConfigData::GetShouldCausePoisoned(block);
    // At 60 steps a second, poison clouds only hurt in every second one.
    if (ConfigData::fpsSetting == FPSSetting::FPS60 && poisons && !ConfigData::ShouldPoisonSkip60FPSCheck(block) &&
        ControllerHelper::worldController->GetWorldFixedStepCounterForTraps() % 2 == 0)
        return false;
    OutgoingMessages::HitDamageBlock(block, mapPoint);
    if (poisons) {
        OutgoingMessages::SendPlayerPoisonStart(block);
        CausePoisoned(block);
    }
    if (stunning.Contains(block)) StunByHit(block);
    if (shouldEndDamageFromTrap && !lasting.Contains(SessionState::world->GetBlockType(mapPoint)))
        if (const WorldItem trap = SessionState::world->GetWorldItemData(mapPoint)) trap->doDamageNow = false;

    return HitPlayerFromBlock(myPlayerData ? GetHitForceOn(*myPlayerData, block) : 0, block, mapPoint);
}

bool Player::HitPlayerFromBlock(int hitForce, BlockType block, Vector2i mapPoint) {
    if (!TakeDamage(hitForce)) return false;
    KillPlayer(block);
    OutgoingMessages::ForceKillPlayerByBlockHit(block, mapPoint);
    return true;
}

bool Player::HitPlayerFromAIEnemy(const AIBase& enemy, AIDamageModelType damageModel) {
    if (!myPlayerData) return false;
    const int force = enemy.DamagePlayerBasedOnArmor(*myPlayerData);
    OutgoingMessages::HitFromAIEnemy(enemy.enemyType, enemy.id);
    if (damageModel >= AIDamageModelType::TouchKnockbackWeak && damageModel <= AIDamageModelType::TouchKnockbackStrong)
        AIEnemyTouchKnockbackHelper(AIEnemies::GetAIEnemyWorldPosition(enemy.id), damageModel);
    else
        AIEnemyTouchStunHelper();
    return HitPlayerFromAIEnemy(force, enemy.enemyType);
}

bool Player::HitPlayerFromAIEnemy(int hitForce, AIEnemyType enemyType) {
    if (!TakeDamage(hitForce)) return false;
    TrackKillPlayer(myPlayerData->currentWorldType, enemyType);
    KillPlayer(None);
    OutgoingMessages::ForceKillPlayerByBlockHit(None, currentPlayerMapPoint);
    return true;
}

bool Player::HitPlayerFromPlayerDyingExplosion(int hitForce, Vector2i mapPoint, Vector2 explosion,
                                               const std::string& damageDealerID) {
    if (!CanGiveAIEnemyDamage()) return false;
    OutgoingMessages::HitDamagePlayerDyingExplosion(mapPoint, damageDealerID);
    AIEnemyTouchKnockbackHelper(explosion, AIDamageModelType::TouchKnockbackMedium);
    if (hitForce <= 0 || !TakeDamage(hitForce)) return false;
    KillPlayer(None);
    OutgoingMessages::ForceKillPlayerByPlayerDyingExplosionHit();
    return true;
}

// Returns true if no health is left.
bool Player::TakeDamage(int hitForce) {
    if (!myPlayerData) return false;
    const bool isInBattle = SessionState::world->GetBattleState(currentPlayerMapPoint) != BattleState::Off;
    const bool isDeadly = myPlayerData->HitPlayer(
        hitForce, isInBattle, ConfigData::IsHealthRegenerationOnByWorldType(SessionState::world->worldType));
    if (!isDeadly) ShowHealthBar();
    return isDeadly;
}

bool Player::CanGiveAIEnemyDamage() const {
    using enum AnimationNames;
    const AnimationNames now = GetCurrentAnimation();
    return !isDead && !isPortalAnimationActive && !isWaitingDeath && now != TakeHit && now != MountFlyingTakeHit &&
           now != Dying;
}

void Player::StunByHit(BlockType block) {
    StunUntilGrounded();
    jumpHeight = jumpMinHeight;
    DoTakeHitStunnedAnimation(block);
}
void Player::AIEnemyTouchStunHelper() { StunByHit(None); }

void Player::AIEnemyTouchKnockbackHelper(Vector2 source, AIDamageModelType damageModel) {
    if (ConfigData::HasPerk(myPlayerData, PerksType::Immovable)) {
        velocity = playerCharacterController2D->velocity = {};
        lastFrameVelocityY = 0;
    }
    isStunnedBeforeTime = true;
    resetStunnedBeforeTimeFixedStepCounter = 0;
    jumpHeight = jumpMinHeight;
    DoTakeHitStunnedAnimation(None);

    const Vector2 push = AIEnemyConfigData::GetDamageModelKnockBack(damageModel);
    const float away = source.x > node->Position().x ? -1.0f : 1.0f;
    ActivateForcedDirectionBounceByAIEnemy(away * push.x, push.y, 1);
}

// --- Hits by other players

void Player::TakeHitFromOtherPlayer(const std::string& strikerUserID, bool doVelocityChange, bool doTakeHitEffect,
                                    BlockType weapon, int battleDamage, float healthBarValue) {
    if (isPortalAnimationActive) return;
    if (!isLocalPlayer) {
        if (healthBarValue > -1) ShowHealthBar(healthBarValue);
    } else if (myPlayerData) {
        const bool regenerates = ConfigData::IsHealthRegenerationOnByWorldType(SessionState::world->worldType);
        // After a deadly hit, the server reports the death.
        if (battleDamage >= 1 && !isDead && myPlayerData->HitPlayer(battleDamage, true, regenerates)) return;
        if (battleDamage >= 1) ShowHealthBar();
        if (ConfigData::GetShouldCausePoisoned(weapon)) {
            OutgoingMessages::SendPlayerPoisonStart(weapon);
            CausePoisoned(weapon);
        }
    }
    if (doVelocityChange && !ConfigData::HasPerk(StaticPlayer::playerData, PerksType::Immovable))
        BePushedBy(strikerUserID, weapon);

    SetFacialExpression(AnimationNames::FaceDevastated, 0.6f);
    isTakeHitNotStunned = true;
    cooldownCounterToChangeColorTakeHitNotStunned = 0;
    takeHitNotStunnedChangeColorCounter = 0;
    SetPlayerAllHueSatBright(ConfigData::playerTakeHitHueSatBright);
    if (doTakeHitEffect) DoTakeHitEffect(weapon);
    GetOutOfPose(ConfigData::resetAnimationBeforeIdle);
    PlaySound(SoundType::BlockTakeHitExtraAudio, weapon);
    PlaySound(SoundType::GotHitFromOtherPlayer);
}

void Player::BePushedBy(const std::string& strikerUserID, BlockType weapon) {
    const bool isLocal = StaticPlayer::playerData && strikerUserID == StaticPlayer::playerData->playerId;
    const Player* local = ControllerHelper::worldController->player;
    const Node* striker =
        isLocal ? (local ? local->node : nullptr) : NetworkPlayers::GetOtherPlayerSceneObject(strikerUserID);
    if (striker) lastStrikerPosition = striker->Position().XY();
    velocityChangeFromHit = 0;
    velocityChangeFromHitMax = ConfigData::GetPlayerHitOtherPlayerVelocityMax(weapon) * (IsGrounded() ? 1 : 0.5f);
    playerHitOtherPlayerVelocityChangeSpeed = ConfigData::GetPlayerHitOtherPlayerVelocityChangeSpeed(weapon);
    velocityChangeFromHitDirection = node->Position().x < lastStrikerPosition.x ? Direction::Left : Direction::Right;
    didTakeVelocityChangeFromHit = true;
}

// --- How it looks and sounds

void Player::DoTakeHitStunnedAnimation(BlockType block) {
    PlayMainAnimation(jumpMode == PlayerJumpMode::MountFlying ? AnimationNames::MountFlyingTakeHit
                                                              : AnimationNames::TakeHit);
    TellAndPlaySound(SoundType::GotHitFromBlock, block);
}

void Player::DoTakeHitEffect(BlockType weapon) {
    if (hitEffectAnimations.empty()) return;
    hitEffectAnimationsIndex = (hitEffectAnimationsIndex + 1) % int(hitEffectAnimations.size());
    const Vector2 somewhere{Random::Range(-0.04f, 0.04f), Random::Range(0.1f, 0.18f)};
    if (HitEffectAnimation* burst = hitEffectAnimations[std::size_t(hitEffectAnimationsIndex)])
        burst->Activate(node->Position().XY() + somewhere, true, weapon);
}

void Player::PlayPlayerHitAudio() {
    const BlockType weapon = GetTopArmBlockType();
    const bool shoots = ConfigData::ShouldWeaponDoLaserFromEyes(weapon) ||
                        ConfigData::GetBlockHandItemType(weapon) == HandItemType::Gun;
    PlaySound(shoots ? SoundType::PlayerShoot : SoundType::PlayerHit, weapon);
}

// After a hit the avatar flashes: for as long as it is stunned, or twice.
void Player::TakeHitHelper() {
    constexpr float phase = 0.0625f;
    const AnimationNames now = GetCurrentAnimation();
    const bool isHurt = isStunnedBeforeGrounded || isStunnedBeforeTime || now == AnimationNames::TakeHit ||
                        now == AnimationNames::MountFlyingTakeHit;
    if (!isTakeHitNotStunned && (isDead || !isHurt)) {
        if (std::exchange(takeHitHelperSetPlayerAllHueSatBrightToNormalFlag, false)) SetPlayerAllHueSatBrightToNormal();
        return;
    }
    cooldownCounterToChangeColorTakeHitNotStunned += Clock::deltaTime;
    if (cooldownCounterToChangeColorTakeHitNotStunned < phase) return;
    cooldownCounterToChangeColorTakeHitNotStunned = 0;
    const bool isOdd = ++takeHitNotStunnedChangeColorCounter % 2 == 1;
    const HueSaturationBrightnessTint& tint = ConfigData::playerTakeHitHueSatBright;
    if (!isOdd) {
        SetPlayerAllHueSatBright(tint);
    } else if (isTakeHitNotStunned) {
        SetPlayerAllHueSatBrightToNormal();
    } else {
        HueSaturationBrightnessTint lighter = tint;
        const auto lift = [](float channel) {
            return std::min(channel * ConfigData::playerTakeHitHueSatBrightRGBFactor, 1.0f);
        };
        lighter.SetTintColor(
            {lift(tint.tintColor.r), lift(tint.tintColor.g), lift(tint.tintColor.b), tint.tintColor.a});
        SetPlayerAllHueSatBright(lighter);
    }
    if (takeHitNotStunnedChangeColorCounter >= 3) isTakeHitNotStunned = false;
}
