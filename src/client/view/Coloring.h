// Trees and seeds share a few pictures; each kind of block shifts them to a colour of its own.
#pragma once
#include "engine/draw/DrawList.h"
#include "model/config/blocks/BlockTable.h"

namespace TreeColoring {
// For the crown: the trunk keeps its colours.
inline ColorShift Of(BlockType type) {
    std::int32_t hue = 0, saturation = 0, lightness = 0;
    ConfigData::GetTreeHSLViaRef(type, hue, saturation, lightness);
    return ColorShift::FromHSL(hue, saturation, lightness);
}
}  // namespace TreeColoring

namespace SeedColoring {
inline ColorShift Of(BlockType type) {
    std::int32_t hue = 0, saturation = 0, lightness = 0;
    ConfigData::GetSeedHSLViaRef(type, hue, saturation, lightness);
    return ColorShift::FromHSL(hue, saturation, lightness);
}
}  // namespace SeedColoring
