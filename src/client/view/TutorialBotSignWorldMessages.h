// What tutorial robots say to an avatar next to them.
#pragma once
#include "base/Vectors.h"

namespace TutorialBotSignWorldMessages {
void QueryForSignsAtPlayerMapPoint(Vector2i mapPoint);
void UpdateMessagePositions();  // every frame
}  // namespace TutorialBotSignWorldMessages
