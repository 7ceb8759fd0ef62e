// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "world/controller/WorldController.h"

// clang-format off
TutorialBot* WorldController::GetDailyQuestNPC(Vector2i) const { NotBuilt("WorldController::GetDailyQuestNPC"); return {}; }
InfoNPC* WorldController::GetInfoNPC(Vector2i) const { NotBuilt("WorldController::GetInfoNPC"); return {}; }
TutorialBot* WorldController::GetTutorialQuestNPC(Vector2i) const { NotBuilt("WorldController::GetTutorialQuestNPC"); return {}; }
VendorNPC* WorldController::GetVendorNPC(Vector2i) const { NotBuilt("WorldController::GetVendorNPC"); return {}; }
