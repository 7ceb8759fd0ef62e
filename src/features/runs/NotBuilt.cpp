#include "base/NotBuilt.h"

#include "features/runs/Runs.h"

// clang-format off
void ScoreBoardResultsUI::ResetLocalTime() { NotBuilt("ScoreBoardResultsUI::ResetLocalTime"); }
void ScoreBoardResultsUI::UpdateScores() { NotBuilt("ScoreBoardResultsUI::UpdateScores"); }
