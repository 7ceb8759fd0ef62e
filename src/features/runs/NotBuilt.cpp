#include "base/NotBuilt.h"

#include "features/runs/Runs.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void Runs::InstantiateHalloweenTowerFire() { NotBuilt("Runs::InstantiateHalloweenTowerFire"); }
void Runs::InstantiateJetRaceSaw() { NotBuilt("Runs::InstantiateJetRaceSaw"); }
void JetRaceResultsUI::UpdateResults() { NotBuilt("JetRaceResultsUI::UpdateResults"); }
void ScoreBoardResultsUI::ResetLocalTime() { NotBuilt("ScoreBoardResultsUI::ResetLocalTime"); }
void ScoreBoardResultsUI::UpdateScores() { NotBuilt("ScoreBoardResultsUI::UpdateScores"); }
