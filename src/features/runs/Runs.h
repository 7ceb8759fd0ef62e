#pragma once
#include <string>

#include "base/Vectors.h"

struct ScoreBoardResultsUI {
    static void ResetLocalTime();
    static void UpdateScores();
    inline static Vector2i mapPoint;
};

struct JetRaceResultsUI {
    static void UpdateResults();  // others finish, die and collect while it is open
};

namespace Runs {
// At the end of a run through a special world: the results, then the way out.
void ShowResultsUI(bool failure, const std::string& extraInfo);
void InstantiateHalloweenTowerFire();
void InstantiateJetRaceSaw();
}  // namespace Runs
