#include "features/enemies/EnemyManners.h"

#include <array>

#include "client/audio/AudioManager.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/view/ParticleManager.h"
#include "engine/scene/Clock.h"
#include "features/enemies/Boss.h"
#include "features/enemies/EnemyActor.h"
#include "model/transport/BrindleTime.h"

using enum AIEnemyAnimationAnimationNames;
using enum EnemyManners::Turning;
using Does = AIBehaviorType;
using Actor = AIEnemySceneActorBase;

namespace {
double WaitOf(const Actor& enemy) { return enemy.model.GetWaitTimeLeftInSeconds(BrindleTime::Get()); }
double AgeOf(const Actor& enemy) { return enemy.model.GetCurrentDuration(BrindleTime::Get()); }

// --- Charging enemies paw the ground first, and slide afterwards.

bool IsCharging(const Actor& enemy) {
    const Does now = enemy.model.GetCurrentAIBehaviorType();
    return now == Does::Charge || now == Does::ChargeThrough;
}
void TurnToCharge(Actor& enemy, Does) {
    const auto now = enemy.GetCurrentAnimation();
    if (IsCharging(enemy)) {
        enemy.Play(Idle);
        enemy.Face(enemy.model.way.velocity.x > 0);
    } else if (now == PreCharge || now == Charge) {
        enemy.Play(LateCharge);
    }
}
void PrepareCharge(Actor& enemy) {
    if (IsCharging(enemy) && enemy.IsResting() && WaitOf(enemy) < double(enemy.Manners().lead))
        enemy.Play(enemy.model.isWaiting ? PreCharge : Charge);
}

// --- Enemies that hide, and appear next to a player

void LieInWait(Actor& enemy, Does) {
    const Does now = enemy.model.GetCurrentAIBehaviorType();
    if (now == Does::HideAndSpawn || now == Does::Ambush) return enemy.Hide();
    if (!enemy.IsHidden()) return;
    enemy.Reveal();
    enemy.FaceAvatar();
    enemy.Play(Spawn);
    if (ControllerHelper::rootUI) ControllerHelper::rootUI->SpawnAIEnemySpawnEffectAnimation(&enemy);
}

void WatchAvatar(Actor& enemy) {
    if (enemy.model.GetCurrentAIBehaviorType() == Does::Idle) enemy.FaceAvatar();
}

// A maggot burrows away after it has fired, one second before that behaviour ends.
void BurrowAway(Actor& enemy) {
    constexpr double fires = 4.5, burrows = 1;
    if (enemy.IsHidden() || enemy.model.GetCurrentAIBehaviorType() != Does::FireOnce) return;
    if (AgeOf(enemy) > fires - burrows) enemy.Play(Disappear);
    if (enemy.HasEnded(Disappear)) enemy.Hide();
}

// --- Enemies that explode

// Returns whether the explosion reaches the local avatar.
bool Burst(Actor& enemy, std::string_view look, float reach) {
    enemy.hasBurst = true;
    ParticleManager::Play(look, enemy.Middle());
    const Player* avatar = LocalAvatar();
    return avatar && avatar->CanGiveAIEnemyDamage() && Distance(avatar->GetPlayerCenterPoint(), enemy.Middle()) < reach;
}
bool IsBursting(const Actor& enemy) { return enemy.model.GetCurrentAIBehaviorType() == Does::DyingStationary; }

void PrepareBurst(Actor& enemy, Does) {
    if (IsBursting(enemy)) enemy.Play(SelfDestruction);
}
// Follows the animation's frames, which are later on a slow device.
bool IsDue(const Actor& enemy, int frame) {
    return !enemy.hasBurst && enemy.GetCurrentAnimation() == SelfDestruction && enemy.Frame() >= frame;
}
void BurstCannon(Actor& enemy) {
    if (Burst(enemy, "CannonBurst", 0.75f)) enemy.Strike();
}
void PrimeCannon(Actor& enemy) {
    if (IsDue(enemy, 10)) BurstCannon(enemy);
}

void ChaseAndBurst(Actor& enemy, Does before) {
    LieInWait(enemy, before);
    if (enemy.model.GetCurrentAIBehaviorType() == Does::TravelToPlayer) {
        enemy.FaceAvatar();
        enemy.Play(PreCharge);
    }
    PrepareBurst(enemy, before);
}
void BurstGassy(Actor& enemy) {
    enemy.PlaySound(SoundType::AIEnemyEnemyDieBurst);
    if (!Burst(enemy, "GassyBurst", 0.55f)) return;
    LocalAvatar()->CausePoisoned(enemy.model.enemyType);
    enemy.Strike();
}
void PrimeGassy(Actor& enemy) {
    if (IsDue(enemy, 15)) BurstGassy(enemy);
    if (enemy.HasEnded(SelfDestruction)) enemy.Hide();
}
// The server has ended the wait, whatever the animation shows.
template <void (*burst)(Actor&)>
void BurstAtLast(Actor& enemy) {
    if (IsBursting(enemy) && !enemy.hasBurst) burst(enemy);
}

// --- Rocks: a warning first, then they shoot out of the ground

void Erupt(Actor& rocks) {
    constexpr double wait = 2.8;
    if (!rocks.IsHidden() && rocks.GetCurrentAnimation() != CastSpell) {
        rocks.SetTouchable(false);
        if (AgeOf(rocks) <= wait) return;
        rocks.SetTouchable(true);
        rocks.Play(CastSpell);
        if (Actor* summoner = rocks.Shooter()) summoner->Play(CastSpell);
    }
    if (rocks.HasEnded(CastSpell)) rocks.Remove();
}
void FaceRocks(Actor& rocks, Does) {
    if (Actor* summoner = rocks.Shooter()) summoner->FaceTo(rocks.Middle());
}

// --- The nether's boss

void HoldShield(Actor& boss, Does before) {
    const bool holds = boss.model.GetCurrentAIBehaviorType() == Does::Idle;
    if (holds) boss.Play(HoldSpell);
    if (holds && before != Does::None) AudioManager::Play(SoundType::NetherBossWraithShieldAppear);
    if (holds || before != Does::Idle) return;
    boss.Play(PostSpell);
    AudioManager::Play(SoundType::NetherBossWraithShieldDisappear);
}
void SpinWhileHeld(Actor& shield) {
    constexpr float speed = 900;  // degrees a second
    shield.turned = std::fmod(shield.turned + Clock::deltaTime * speed, 360.0f);
    const Actor* boss = shield.Shooter();
    if (boss && boss->model.GetCurrentAIBehaviorType() != Does::Idle) shield.Kill();
}
void FlyWithBoss(Actor& spell) {
    const Actor* boss = spell.Shooter();
    if (spell.IsHidden() && boss && boss->model.GetCurrentAIBehaviorType() != Does::NetherBossWraithLemniscateBehavior)
        spell.Kill();
}

using enum AIEnemyType;
constexpr float small = 0.4f;
constexpr EnemyManners all[] = {
    {.type = TestBlob, .gait = Walk},
    {.type = FlameBallGround, .gait = Walk},
    {.type = FlameBallAir, .turning = ToAvatar, .gait = Fly, .bobs = {4, 0}},
    {.type = FlameBallCharging, .lead = 0.5f, .changed = TurnToCharge, .step = PrepareCharge},
    {.type = ArmoredWalkerCharge, .gait = Walk, .lead = 0.3f, .changed = TurnToCharge, .step = PrepareCharge},
    {.type = RobeCaster, .turning = Never},
    {.type = TentacleShooter, .turning = Never},
    {.type = RobeCasterSpell, .lead = 1.7f, .shooterPlays = PreSpell, .turnsShooter = true, .width = small},
    {.type = TentacleShooterBullet, .lead = 0.3f, .shooterPlays = Shoot, .width = small},
    {.type = StaffCaster, .turning = ToAvatar},
    {.type = StaffCasterSpell, .turning = Never, .lead = 1.8f, .shooterPlays = CastSpell, .width = small},
    {.type = Wraith, .gait = Fly, .bobs = {14, 3}},
    {.type = WheeledBuzzSaw, .gait = Walk},
    {.type = DrillCharger, .gait = Walk, .lead = 0.3f, .changed = TurnToCharge, .step = PrepareCharge},
    {.type = SelfDestructCannon,
     .turning = Never,
     .changed = PrepareBurst,
     .step = PrimeCannon,
     .died = BurstAtLast<BurstCannon>},
    {.type = SelfDestructCannonBullet, .lead = 0.3f, .shooterPlays = Shoot, .width = small},
    {.type = PropellerBomber, .gait = Fly, .bobs = {0, 1.5f}},
    {.type = PropellerBomberBomb, .turning = Never, .lead = 0.3f, .shooterPlays = Shoot, .width = small},
    {.type = ShotgunPatrol, .gait = Walk},
    {.type = ShotgunPatrolBullet, .lead = 0.5f, .shooterPlays = PreShoot, .turnsShooter = true, .width = small},
    {.type = LaboratoryBoss,
     .turning = Never,
     .gait = EnemyManners::Animation::None,
     .tiles = {2, 2},
     .reach = 2 * ConfigData::playerMaxTouchDistance,
     .sideways = 2 * ConfigData::playerMaxTouchXAxelDistanceLaboratoryBoss,
     .changed = BossManners::Change,
     .step = BossManners::Step,
     .died = BossManners::Die},
    {.type = LaboratoryBossProjectileA,
     .lead = 0.3f,
     .shooterPlays = ShootTop,
     .lowShooterPlays = ShootBottom,
     .width = small},
    {.type = LaboratoryBossProjectileB, .lead = 1.8f, .width = small},
    {.type = LaboratoryBossProjectileC, .lead = 1.7f, .width = small},
    {.type = LaboratoryBossProjectileD, .width = small},
    {.type = LaboratoryBossJetFlame, .turning = Never, .stays = true},
    {.type = LaboratoryBossProjectileE, .lead = 1.6f, .width = small},
    {.type = SummerFish, .gait = Fly, .bobs = {0, 1.5f}},
    {.type = NetherBossWraith,
     .from = {0, -1},
     .tiles = {2, 3},
     .reach = 2 * ConfigData::playerMaxTouchDistance,
     .sideways = 2 * ConfigData::playerMaxTouchXAxelDistanceNetherBossWraith,
     .changed = HoldShield},
    {.type = NetherBossWraithSpell, .lead = 0.45f, .shooterPlays = PreSpell, .width = small, .step = FlyWithBoss},
    {.type = NetherBossWraithShield,
     .turning = Never,
     .stays = true,
     .from = {0, -1},
     .tiles = {2, 3},
     .step = SpinWhileHeld},
    {.type = Bat, .gait = Fly, .bobs = {10, 4}, .changed = LieInWait, .step = WatchAvatar},
    {.type = DeepMaggot, .turning = Never, .changed = LieInWait, .step = BurrowAway},
    {.type = Gassy, .bobs = {0, 3}, .changed = ChaseAndBurst, .step = PrimeGassy, .died = BurstAtLast<BurstGassy>},
    {.type = RockyHorror, .turning = Never},
    {.type = DeepMaggotBullet, .lead = 1.3f, .shooterPlays = PreShoot, .turnsShooter = true, .width = small},
    {.type = RockyHorrorRocks,
     .turning = Never,
     .shooterPlays = PreSpell,
     .stays = true,
     .changed = FaceRocks,
     .step = Erupt},
};
}  // namespace

const EnemyManners& EnemyManners::Of(AIEnemyType type) {
    static const auto byType = [] {
        std::array<const EnemyManners*, std::size_t(END_OF_ENUM)> rows{};
        rows.fill(&all[0]);
        for (const EnemyManners& each : all) rows[std::size_t(each.type)] = &each;
        return rows;
    }();
    return *byType.at(std::size_t(type));
}
