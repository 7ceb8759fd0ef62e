// What traps, lifts and deflectors do. Forces are in scene units a second, ranges in scene units.
#pragma once
#include "model/config/AvatarStates.h"
#include "model/config/Device.h"
#include "model/config/rules/BlockSets.h"
#include "model/world/WorldEnums.h"

enum class AIEnemyType : std::int32_t;
enum class TrapFrequencyType : std::int32_t;

namespace ConfigData {
#include "model/config/rules/Traps.def"

// --- Pushes; other blocks have none
float GetElevatorYForce(BlockType type);
struct DeflectorForces {
    float force = 0, forceGrounded = 0;        // at the edge of its core, for avatars in the air and on the ground
    float maxForce = 0, maxForceGrounded = 0;  // in its middle
    float range = 0, maxForceRange = 0;        // beyond the core, and the core itself
};
DeflectorForces GetDeflectorForces(BlockType type, FPSSetting fps);

// --- Harm
float GetTouchDamageTrapDamageDistance(BlockType type);
BlockDirection GetTrapForceDirection(BlockType type);
bool CanBlockBeDamageBeam(BlockType type);  // beams pass through it
// Seconds; masks shorten them, and so does `additionalMultiplier`.
float GetPoisonedTime(BlockType cause, BlockType mask, float additionalMultiplier);
float GetPoisonedTime(AIEnemyType cause, BlockType mask, float additionalMultiplier);
bool IsBlockInstakillInReservedPosition(BlockType type, bool doesPlayerHaveRights);
SpecialDyingType GetSpecialDyingType(BlockType type);
SpecialDyingAnimationNames GetSpecialDyingAnimation(BlockType type);

// --- Time, in fixed steps, and the frames of the trap's animation in which it hurts
int GetTrapFrequenceTypeFixedStepCount(TrapFrequencyType frequency, int multiplier);
int GetTrapSyncFixedStepCountFromZeroToIndex(int cooldownFixedStepCount, int trapSyncIndex);
int GetTrapStartDamageFrame(BlockType type);
int GetTrapEndDamageFrame(BlockType type);
}  // namespace ConfigData
