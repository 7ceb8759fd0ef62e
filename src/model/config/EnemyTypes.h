// The kinds of enemies. Those ending in _Visual are only moving parts of larger ones. The numbers are sent.
#pragma once
#include <cstdint>

// clang-format off
enum class AIEnemyType : std::int32_t {
    None, TestBlob, FlameBallGround, FlameBallAir, FlameBallCharging, ArmoredWalkerCharge, RobeCaster,
    TentacleShooter, RobeCasterSpell, TentacleShooterBullet, StaffCaster, StaffCasterSpell, Wraith, WheeledBuzzSaw,
    DrillCharger, SelfDestructCannon, SelfDestructCannonBullet, PropellerBomber, PropellerBomberBomb, ShotgunPatrol,
    ShotgunPatrolBullet, LaboratoryBoss, LaboratoryBossProjectileA, LaboratoryBossProjectileB,
    LaboratoryBossProjectileC, LaboratoryBossProjectileD, PropellerBomberPropeller_Visual,
    LaboratoryBossTreadFront_Visual, LaboratoryBossTreadBack_Visual, LaboratoryBossCannonConnector_Visual,
    LaboratoryBossCannonBottom_Visual, LaboratoryBossCannonTop_Visual, LaboratoryBossSkull_Visual,
    LaboratoryBossBodyTop_Visual, LaboratoryBossBodyGlass_Visual, LaboratoryBossVillain_Visual,
    LaboratoryBossBodyTop_VisualOffset, LaboratoryBossCannonBottom_VisualOffset, LaboratoryBossCannonTop_VisualOffset,
    LaboratoryBossPropulsion_Visual, LaboratoryBossSkull_VisualOffset, LaboratoryBossJetFlame,
    LaboratoryBossDustLeft_Visual, LaboratoryBossDustRight_Visual, LaboratoryBossProjectileE, SummerFish,
    NetherBossWraith, NetherBossWraithSpell, NetherBossWraithShield, Bat, DeepMaggot, Gassy, RockyHorror,
    DeepMaggotBullet, RockyHorrorRocks, END_OF_ENUM
};
enum class AIEnemyAnimationAnimationNames : std::int32_t {
    None, Idle, Walk, Fly, Hit, TakeHit, Dying, PreCharge, Charge, LateCharge, Shoot, PreSpell, CastSpell,
    SelfDestruction, PreShoot, ShootDown, ShootUp, ShootFront, FromIdleToPreCharge, FromStunToPreCharge,
    FromStunToIdle, Stun, ShootBottom, ShootTop, FromStunToFlight, FromFlightToPreCharge, FromFlightToShoot,
    FlightShoot, FromFlightShootToFlight, FromFlyToFlyShooter, FlyShooter, FromFlyShooterToFly, Stomp,
    FromStompStunToFlight, StompStun, HoldSpell, PostSpell, Spawn, Disappear, END_OF_THE_ENUM
};
enum class AIEnemyDirection : std::int32_t { None, Up, Right, Down, Left, END_OF_THE_ENUM };
// How an enemy hurts.
enum class AIDamageModelType : std::int32_t {
    None, TouchStun, TouchKnockbackWeak, TouchKnockbackMedium, TouchKnockbackStrong, TouchInstaKill, AfterDeath,
    END_OF_ENUM
};
// clang-format on
