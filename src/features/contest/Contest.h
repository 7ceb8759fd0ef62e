// The outfit contest: a picture of oneself, votes for those of others, and the winners' trophies.
#pragma once
#include "model/items/WorldItemBase.h"

struct BestSetEntryData;

struct TheBestSetTrophyUI {
    inline static WorldItem trophyData;
};

namespace Contest {
void SetBestSetTrophyText(const BestSetEntryData& entry);
}
