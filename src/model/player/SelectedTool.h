// What a touch on a tile does.
#pragma once
#include <cstdint>

enum class SelectedTool : std::int32_t {
    Fist,
    SetBlockBackgroundLayer,
    SetBlockLayer,
    SetBlockWaterLayer,
    SetSeed,
    ToolWrench,
    Recall,
    Bait,
    ThrownMessage,
    ToolWiring,
    SetBlockWiringLayer,
    Potion,
    None
};
