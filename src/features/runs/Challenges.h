// The results screen that the tower and the laboratory share: the progress, the contents of the boxes, and the host's
// comment on players who bring nothing back.
#pragma once
#include <string>
#include <vector>

#include "model/world/CollectableData.h"

struct ChallengeResults {
    std::string title, host;  // the host's picture
    std::string leftText, rightText, extraInfo;
    std::vector<CollectableData> prizes;
    int percentage = 0, exitExperience = 0, experience = 0;
};
inline ChallengeResults shownChallenge;
