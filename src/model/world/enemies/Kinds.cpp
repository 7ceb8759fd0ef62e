#include "model/world/enemies/Kinds.h"

#include <array>

#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Pick.h"
#include "model/config/rules/WorldBlocks.h"

using enum AIEnemyType;
using Does = AIBehaviorType;

namespace {
// --- Blocks that are open for an enemy's body

bool IsFree(BlockType block) { return !ConfigData::DoesBlockHaveCollider(block); }
bool IsAir(BlockType block) {
    return IsFree(block) || ConfigData::IsBlockPlatform(block) || ConfigData::IsBlockHatch(block);
}
bool IsSea(BlockType block) {
    using enum BlockType;
    return IsFree(block) || ConfigData::IsBlockPlatform(block) ||
           IsOneOf(block, {SpikeBall, AlienMine, JellyfishElectric, PufferFishTrap, JetRaceMine});
}
bool IsAnything(BlockType) { return true; }

// --- Blocks that it can stand on

bool IsGround(BlockType block) {
    return !IsFree(block) && (ConfigData::IsDefaultLogicBlock(block) || ConfigData::IsBlockPlatform(block) ||
                              (ConfigData::IsBlockTrap(block) && !ConfigData::IsBlockInstakill(block)));
}
bool IsGroundForBoss(BlockType block) { return IsGround(block) || ConfigData::IsBlockBattleBarrier(block); }

constexpr AIDamageModel none{}, stun{AIDamageModelType::TouchStun}, weak{AIDamageModelType::TouchKnockbackWeak},
    medium{AIDamageModelType::TouchKnockbackMedium}, strong{AIDamageModelType::TouchKnockbackStrong},
    fierce{AIDamageModelType::TouchKnockbackStrong, 1.5f};
constexpr bool immortal = true;

// A shot has only one behaviour; the parameters of its flight are sent with it.
EnemyKind Shot(AIEnemyType type, AIBehaviorType flight, float wait, AIDamageModel harm, bool (*passes)(BlockType),
               std::vector<float> parameters = {}) {
    return {type, {{flight, std::move(parameters), harm, immortal}}, passes, IsAnything, wait};
}

// Parameters.cpp explains the lists.
// clang-format off
const std::vector<EnemyKind>& Roster() {
    static const std::vector<EnemyKind> kinds{
        {TestBlob, {{Does::Idle, {-1}, stun}}, IsFree, IsGround},
        {FlameBallGround, {{Does::Walk, {1.4f}, weak}}, IsAir, IsGround},
        {FlameBallAir, {{Does::PingPong, {0, 1.3f}, weak}}, IsFree, IsAnything},
        {FlameBallCharging,
         {{Does::StandAndGuard, {5, 2.5f}, weak}, {Does::ChargeThrough, {16, 1, 12}, fierce, false, 0}},
         IsAir,
         IsGround},
        {ArmoredWalkerCharge,
         {{Does::Patrol, {1.2f, 5, 3, 1, 5, 3.5f}, weak}, {Does::Charge, {12, 0, 1, 2}, fierce, false, 0}},
         IsAir,
         IsGround},
        {RobeCaster, {{Does::AimingSpellCaster, {6, 2.5f, 2.4f, 6, float(RobeCasterSpell)}, stun}}, IsFree, IsGround},
        {TentacleShooter,
         {{Does::HorizontalShooter, {4, 3, 0, float(TentacleShooterBullet)}, stun}},
         IsFree,
         IsGround},
        Shot(RobeCasterSpell, Does::ProjectileNonColliding, 1.8f, medium, IsFree),
        Shot(TentacleShooterBullet, Does::ProjectileColliding, 2, weak, IsAir),
        {StaffCaster,
         {{Does::MultiSpellCaster, {7, 2, 0.9f, 4, 5, 4, 45, 90, 0, 0, float(StaffCasterSpell)}, stun}},
         IsFree,
         IsGround},
        Shot(StaffCasterSpell, Does::ProjectileNonCollidingCurve, 1.9f, weak, IsFree),
        {Wraith, {{Does::GuardHomingNonColliding, {1.5f, 0, 0, 6, 9}, stun}}, IsFree, IsAnything},
        {WheeledBuzzSaw, {{Does::Walk, {2.6f}, weak}}, IsAir, IsGround},
        {DrillCharger,
         {{Does::Patrol, {1.6f, 0, 2, 1, 5, 3.5f}, weak, false, -1, 1.6f},
          {Does::Charge, {13, 0, 0.7f, 3}, fierce, false, 0}},
         IsAir,
         IsGround},
        {SelfDestructCannon,
         {{Does::HorizontalShooterGuard, {5, 2.5f, 8, 1, 2, 3, 1, float(SelfDestructCannonBullet)}, stun},
          {Does::DyingStationary, {3}, {AIDamageModelType::AfterDeath, 10}, immortal}},
         IsFree,
         IsGround},
        Shot(SelfDestructCannonBullet, Does::ProjectileColliding, 1, weak, IsAir),
        {PropellerBomber,
         {{Does::PingPongShooter,
           {1.255f, 0, -1, 0, 1.7f, -90, 2.67f, 2.2f, 0, 0, 50, 0, 0.1f, -0.8f, float(PropellerBomberBomb)},
           weak}},
         IsAir,
         IsAnything},
        Shot(PropellerBomberBomb, Does::ProjectileNonColliding, 1.8f, medium, IsFree),
        {ShotgunPatrol,
         {{Does::Patrol, {1.2f, 9, 3, 2, 4, 3.1f}, weak, false, -1, 1},
          {Does::AimingMultiSpellCaster,
           {4, 3.1f, 1.4f, 3.2f, 0, 3, 45, 0, 0, 0, float(ShotgunPatrolBullet)},
           weak,
           false,
           0}},
         IsAir,
         IsGround},
        Shot(ShotgunPatrolBullet, Does::ProjectileNonColliding, 1.8f, medium, IsFree),
        {LaboratoryBoss,
         {{Does::TravelGround, {2, 4, 1}, none, immortal},
          {Does::HorizontalMultiShooter,
           {2, 5, 5, 3, 3, 0, 1.5f, 1.3f, 1.3f, 0.3f, -0.15f, float(LaboratoryBossProjectileA),
            float(LaboratoryBossProjectileA)},
           medium},
          {Does::ChargeThrough, {12, 1.5f, 14}, fierce},
          {Does::Idle, {3}, stun},
          {Does::TravelAir, {0, 3, 6, 1}, stun},
          {Does::AngleMultiShooter, {1, 3, 5, -90, 60, 4, 0, 0.5f, 0.5f, 0, float(LaboratoryBossProjectileB)}, medium},
          {Does::PingPongShooter,
           // Two values for each parameter: of the shots that go down, and of those at a player
           {4, 0, 8, 2, 3, 4, -90, 90, 1, 3.5f, 4, 5, 1, 1, 0, 0, 0, 0, 0, 0, 0.5f, 0.5f, 0, 1,
            float(LaboratoryBossProjectileC), float(LaboratoryBossProjectileE)},
           medium},
          {Does::Stomp, {0, -10, 0.6f, 2, 4, 180, float(LaboratoryBossProjectileD)}, fierce}},
         IsFree,
         IsGroundForBoss,
         -1,
         {2, 2},
         -1},
        Shot(LaboratoryBossProjectileA, Does::ProjectileColliding, 1, weak, IsFree),
        Shot(LaboratoryBossProjectileB, Does::ProjectileCollidingGravity, 1.9f, weak, IsFree),
        Shot(LaboratoryBossProjectileC, Does::ProjectileColliding, 1.9f, weak, IsFree),
        Shot(LaboratoryBossProjectileD, Does::ProjectileColliding, 0, medium, IsFree),
        Shot(LaboratoryBossJetFlame, Does::Idle, 0, strong, IsFree),
        Shot(LaboratoryBossProjectileE, Does::ProjectileHoming, 1.4f, weak, IsFree),
        {SummerFish, {{Does::PingPong, {0.45f, 0}, none, immortal}}, IsSea, IsAnything},
        {NetherBossWraith,
         {{Does::Patrol, {1.5f, 0, 1, 2, 10, 3}, stun},
          {Does::NetherBossWraithLemniscateBehavior,
           {8, 0, 0, 10, 0, 1, 2, float(NetherBossWraithSpell), 3, 2.5f, 30, 3, 5, 0, 0, 0, 10, 4, 1},
           stun},
          {Does::Idle, {5}, stun, immortal}},
         IsFree,
         IsAnything},
        Shot(NetherBossWraithSpell, Does::ProjectileNonColliding, 1.8f, medium, IsFree),
        Shot(NetherBossWraithShield, Does::Idle, 0, weak, IsFree),
        {Bat,
         {{Does::HideAndSpawn, {2, 1, 8}, none, immortal, 1},
          {Does::Ambush, {2, 1, 2, 0, 2, 9}, none, immortal, 2},
          {Does::Idle, {1.5f}, stun, false, 3},
          {Does::GuardHomingNonColliding, {2, 0, 0, 8, 0}, stun}},
         IsFree,
         IsAnything},
        {DeepMaggot,
         {{Does::HideAndSpawn, {2, 1, 6}, none, immortal, 1},
          {Does::Ambush, {2, 2, 2.5f, 0, 2, 6}, none, immortal, 2},
          {Does::FireOnce, {0.5f, 4, 3.6f, 4, float(DeepMaggotBullet), 1, 0.2f, -0.2f}, stun, false, 1}},
         IsAir,
         IsGround},
        {Gassy,
         {{Does::HideAndSpawn, {2, 1.2f, 7}, none, immortal, 1},
          {Does::Ambush, {2, 1, 2, 0, 2, 7}, none, immortal, 2},
          {Does::Idle, {1.5f}, stun, immortal, 3},
          {Does::TravelToPlayer, {4, 0.5f, -1}, stun, immortal, 4},
          {Does::DyingStationary, {3}, {AIDamageModelType::AfterDeath, 5}, immortal}},
         IsAnything,
         IsAnything},
        {RockyHorror, {{Does::Summoner, {5, 5.5f, float(RockyHorrorRocks), 3, 3, 4}, stun}}, IsFree, IsGround},
        Shot(DeepMaggotBullet, Does::ProjectileNonColliding, 1.8f, medium, IsFree),
        Shot(RockyHorrorRocks, Does::ProjectileNonColliding, 1, medium, IsFree, {0, 0, 3.5f}),
    };
    return kinds;
}
// clang-format on
}  // namespace

std::span<const EnemyKind> EnemyKind::All() { return Roster(); }

const EnemyKind* EnemyKind::Of(AIEnemyType type) {
    static const auto byType = [] {
        std::array<const EnemyKind*, std::size_t(END_OF_ENUM)> kinds{};
        for (const EnemyKind& each : Roster()) kinds.at(std::size_t(each.type)) = &each;
        return kinds;
    }();
    return std::size_t(type) < byType.size() ? byType[std::size_t(type)] : nullptr;
}

int EnemyKind::IndexOf(AIBehaviorType behavior) const {
    for (int i = 0; i < int(behaviors.size()); i++)
        if (behaviors[std::size_t(i)].type == behavior) return i;
    return -1;
}
