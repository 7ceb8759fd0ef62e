// Requests that change tiles, hit things, and change the current world's settings.
#pragma once
#include "base/Vectors.h"
#include "world/model/BlockType.h"

namespace OutgoingMessages {
void SendSetBlockMessage(Vector2i mapPoint, BlockType blockType);
void SendHitBlockMessage(Vector2i mapPoint, bool doNotDestroy = false);
}  // namespace OutgoingMessages
