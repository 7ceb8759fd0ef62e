// How much speed the wind of a fan adds to an avatar in each step.
#pragma once
#include "model/world/BlockType.h"

namespace ConfigData {
float GetWindForceXGrounded(BlockType type);  // other blocks have none
float GetWindForceXNotGrounded(BlockType type);
float GetWindForceDown(BlockType type);
}  // namespace ConfigData
