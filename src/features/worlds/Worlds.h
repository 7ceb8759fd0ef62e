// Ratings and tags of worlds, lists of the best ones, and the way into another one.
#pragma once
#include <string>

#include "base/Time.h"
#include "model/world/BlockType.h"

struct ItemRatingBoardUI {
    static void SetRatingBoardValues(int blackVeilLayer);
};

struct WorldHologramUI {
    static void SetWorldHologramUIValues(BlockType hologram);
};

// When a world was the world of the week: "52/2026".
std::string WeekText(DateTime date);

// Goes to another world, at one of its entrances. If that isn't possible, a notice says why.
void WarpToWorld(const std::string& worldName, const std::string& entryPoint = "",
                 const char* analyticsMethod = nullptr);
