// What fans do to avatars in their wind: how much speed each step adds.
#pragma once
#include "model/world/BlockType.h"

namespace ConfigData {
float GetWindForceXGrounded(BlockType type);  // other blocks have none
float GetWindForceXNotGrounded(BlockType type);
float GetWindForceDown(BlockType type);
}  // namespace ConfigData
