#include "model/config/rules/Traps.h"

#include <algorithm>

#include "model/config/EnemyTypes.h"
#include "model/config/Limits.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/world/BlockSet.h"

using enum BlockType;

float ConfigData::GetElevatorYForce(BlockType type) { return IsBlockElevator(type) ? 12.0f : 0; }

ConfigData::DeflectorForces ConfigData::GetDeflectorForces(BlockType type, FPSSetting fps) {
    const float grounded = fps == FPSSetting::FPS60 ? 23 : 30;
    if (type == Deflector) return {9, grounded, 30, 80, 0.64f, 0.24f};
    if (type == DeflectorSuper) return {20, grounded, 50, 80, 0.96f, 0.12f};
    return {};
}

float ConfigData::GetTouchDamageTrapDamageDistance(BlockType type) {
    return ShouldTrapCauseTouchDamage(type) ? 0.02f : 0;
}

BlockDirection ConfigData::GetTrapForceDirection(BlockType type) {
    return ShouldForceTrapDirection(type) ? BlockDirection::None : BlockDirection::Up;
}

bool ConfigData::CanBlockBeDamageBeam(BlockType type) {
    static constexpr BlockSet open{Mushroom,        EntrancePortal,         CactusBlock,      MushroomGreen,
                                   PinballBumper,   SuperHeroPinballBumper, AlienMushroom,    JetRacePinballBumper,
                                   BounceBlobGreen, BounceBlobOrange,       BounceBlobPurple, AlienCactus,
                                   AirTrampoline};
    return !DoesBlockHaveCollider(type) || IsBlockPlatform(type) || IsAnyDoor(type) || open.Contains(type);
}

namespace {
constexpr float poisonTime = 6;
float ThroughMask(BlockType mask) {
    static constexpr BlockSet simple{MaskPlagueDoc, MaskStreetArtist, MaskAugmented};
    static constexpr BlockSet good{MaskGas, HatHazMat, MaskGasClanLight, MaskGasClanDark, MaskGasMiner};
    return simple.Contains(mask) ? 0.85f : good.Contains(mask) ? 0.75f : 1;
}
}  // namespace
float ConfigData::GetPoisonedTime(BlockType cause, BlockType mask, float additionalMultiplier) {
    const float share = cause == WeaponSwordAdminDuskrover ? 1 : ThroughMask(mask);
    return (share - additionalMultiplier) * poisonTime;
}
float ConfigData::GetPoisonedTime(AIEnemyType cause, BlockType mask, float additionalMultiplier) {
    return cause == AIEnemyType::Gassy ? (ThroughMask(mask) - additionalMultiplier) * poisonTime : 0;
}

bool ConfigData::IsBlockInstakillInReservedPosition(BlockType type, bool doesPlayerHaveRights) {
    return type == ElectricChair || type == MimicCoffin || (type == SwordThrone && !doesPlayerHaveRights);
}

SpecialDyingType ConfigData::GetSpecialDyingType(BlockType type) {
    static constexpr BlockSet electric{TeslaSphere,       ElectricChair,       ElectricTrap,
                                       JellyfishElectric, TeslaSphereConstant, JetRaceElectricConstantTrap};
    static constexpr BlockSet frost{FrostTrap, FrostConstantTrap};
    static constexpr BlockSet fire{FireTrap, NetherFireTrap, FlameConstantTrap, PotionDamageBlocksElixirOfFlame};
    return electric.Contains(type) ? SpecialDyingType::Electrocuted
           : frost.Contains(type)  ? SpecialDyingType::Frozen
           : fire.Contains(type)   ? SpecialDyingType::Burned
                                   : SpecialDyingType::None;
}
SpecialDyingAnimationNames ConfigData::GetSpecialDyingAnimation(BlockType type) {
    return type == ElectricChair ? SpecialDyingAnimationNames::Sit : SpecialDyingAnimationNames::Stand;
}

int ConfigData::GetTrapFrequenceTypeFixedStepCount(TrapFrequencyType frequency, int multiplier) {
    constexpr int steps[] = {30, 60, 120, 180, 360};  // from extra fast to extra slow
    return std::size_t(frequency) < std::size(steps) ? steps[std::size_t(frequency)] * multiplier : 0;
}
int ConfigData::GetTrapSyncFixedStepCountFromZeroToIndex(int cooldownFixedStepCount, int trapSyncIndex) {
    return cooldownFixedStepCount / (trapMaxSyncIndex + 1) * std::clamp(trapSyncIndex, 0, trapMaxSyncIndex);
}

namespace {
// If the end is before the start, the trap hurts as long as it is on.
struct DamageFrames {
    int start, end;
};
DamageFrames FramesOf(BlockType type) {
    switch (type) {
        case SpikeTrap:
        case NetherSpikeTrap:
        case SpikeTrapHalloween:
        case HeartTrap: return {1, 2};
        case ElectricTrap: return {1, 4};
        case TeslaSphere:
        case SpikeTriggerTrap:
        case TeslaSphereConstant:
        case JetRaceElectricConstantTrap: return {1, 0};
        case FireTrap:
        case PoisonTrap:
        case ZombieTrap:
        case NetherFireTrap:
        case LabPoisonTrap:
        case ZombieTrapRed:
        case FrostTrap: return {2, 5};
        case FlameConstantTrap:
        case PoisonConstantTrap:
        case FrostConstantTrap: return {2, 0};
        case AlienPoisonPlant:
        case AlienTentacleTrap: return {6, 5};
        case LaserBeamTrap:
        case AlienLaserTrap: return {31, 54};
        default: return ConfigData::IsBlockShooterTrap(type) ? DamageFrames{3, 0} : DamageFrames{0, 0};
    }
}
}  // namespace
int ConfigData::GetTrapStartDamageFrame(BlockType type) { return FramesOf(type).start; }
int ConfigData::GetTrapEndDamageFrame(BlockType type) { return FramesOf(type).end; }
