// What the wiring system knows of each kind of block: triggers send signals, logic gates pass them on, and wireable
// items (doors, lamps, traps, machines) are switched by them.
#pragma once
#include <limits>

#include "base/Vectors.h"
#include "model/items/WorldItemBase.h"

namespace WiringConfigData {
enum class SignalState : std::int32_t { DISABLED = -1, OFF, ON };      // disabled: nothing feeds it
enum class EvaluationType : std::int32_t { Connect, Trigger, Timer };  // what started a propagation

// Stands for no tile.
inline constexpr Vector2i noneMapPoint{std::numeric_limits<std::int32_t>::min(),
                                       std::numeric_limits<std::int32_t>::min()};

bool IsWiringItemBase(BlockType type);  // any of the three families
bool IsAnyWiringTrigger(BlockType type);
bool IsWiringTriggerCustom(BlockType type);
bool IsWiringTriggerPuzzle(BlockType type);
bool IsWiringPressurePad(BlockType type);
bool IsWiringLogicGate(BlockType type);
bool IsWiringWireableItem(BlockType type);
bool IsTimer(BlockType type);  // four buttons and three gates
int GetMaxWiringInputsByBlockType(BlockType type);
int GetMaxWiringOutputsByBlockType(BlockType type);
int GetProximitySensorDistance(BlockType type);

bool CanBlockBeBehindWiring(BlockType type);
bool ShouldPlayActivateOrDeactivateAudioByWiringUpdate(BlockType type);

// About a single placed item; false for null.
bool IsWiringItemBaseOn(const WorldItem& item);
inline SignalState StateOf(const WorldItem& item) {
    return IsWiringItemBaseOn(item) ? SignalState::ON : SignalState::OFF;
}
bool CanAnyoneUseWiringTrigger(const WorldItem& item);

// Whether a gate passes its signal on even if it hasn't changed.
bool DoesLogicGateRequireConstantStateEvaluation(BlockType type, EvaluationType evaluation);
bool DoesLogicGateRequireConstantTraverse(BlockType type);
}  // namespace WiringConfigData

using WiringConfigData::SignalState;
