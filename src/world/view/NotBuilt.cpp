// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "world/view/TutorialBotSignWorldMessages.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void TutorialBotSignWorldMessages::QueryForSignsAtPlayerMapPoint(Vector2i mapPoint) { NotBuilt("TutorialBotSignWorldMessages::QueryForSignsAtPlayerMapPoint"); }
void TutorialBotSignWorldMessages::UpdateMessagePositions() { NotBuilt("TutorialBotSignWorldMessages::UpdateMessagePositions"); }
