// What the tutorial's bots say to an avatar that stands before them.
#pragma once
#include "base/Vectors.h"

namespace TutorialBotSignWorldMessages {
void QueryForSignsAtPlayerMapPoint(Vector2i mapPoint);
void UpdateMessagePositions();  // every frame
}  // namespace TutorialBotSignWorldMessages
