#include "model/config/rules/Wind.h"

#include "model/config/CommonValues.h"
#include "model/world/BlockSet.h"

using enum BlockType;

namespace {
constexpr BlockSet fans{HugeMetalFan, HugeMetalFanRed, JetRaceSpeedBoost};
}
float ConfigData::GetWindForceXGrounded(BlockType type) { return fans.Contains(type) ? windForceXGrounded : 0; }
float ConfigData::GetWindForceXNotGrounded(BlockType type) { return fans.Contains(type) ? windForceXNotGrounded : 0; }
float ConfigData::GetWindForceDown(BlockType type) { return type == JetRaceSpeedBoost ? 0.5f : 0; }
