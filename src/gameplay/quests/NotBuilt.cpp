// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "data/DailyQuest.h"

// clang-format off
void DailyQuest::EvaluateQuests(ExtraArgsType) { NotBuilt("DailyQuest::EvaluateQuests"); }
