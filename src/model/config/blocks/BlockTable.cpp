#include "model/config/blocks/BlockTable.h"

#include "model/config/Functions.h"
#include "model/transport/BrindleTime.h"

namespace ConfigData {
#define COLUMN(table, Type, initial, Lookup, cell, defaultsCell) constinit BlockColumn<Type> table{initial};
#include "model/config/blocks/BlockColumns.def"
#undef COLUMN
}  // namespace ConfigData

bool ConfigData::IsBlockAvailableYet(BlockType type) {
    if (!blocksAreInited || std::uint32_t(type) >= std::uint32_t(blockTypeCount)) return false;
    const DateTime date = blockAvailabilityDate[type];
    return date.ticks == 0 || date < BrindleTime::Get();
}

std::int32_t ConfigData::GetBlockRange(BlockType type, std::int32_t ruleWeaponAllowedRange) {
    if (!blocksAreInited || std::uint32_t(type) >= std::uint32_t(blockTypeCount)) return defaultRange;
    if (type == BlockType::None && ruleWeaponAllowedRange < 2) return 1;
    return std::min(range[type], ruleWeaponAllowedRange);
}

BlockSortingLayerType ConfigData::GetBlockShadowSortingLayerType(BlockType type) {
    using enum BlockSortingLayerType;
    const BlockSortingLayerType layer = GetBlockSortingLayerType(type);
    const BlockSortingLayerType shadow = layer == Props || layer == PropsWithLight ? PropsShadow
                                         : layer == Front                          ? FrontShadow
                                                                                   : BlockShadow;
    return GetSpriteContainsAlpha(type) ? BlockSortingLayerType(int(shadow) + 1) : shadow;
}

bool ConfigData::HasStats(BlockType type) {
    return GetArmor(type) > 0 || GetBattleDamage(type) > 0 || GetEarthElement(type) > 0 || GetAirElement(type) > 0 ||
           GetFireElement(type) > 0 || GetWaterElement(type) > 0 || GetDarkElement(type) > 0 ||
           GetLightElement(type) > 0;
}

void ConfigData::GetTreeHSLViaRef(BlockType type, std::int32_t& hue, std::int32_t& saturation,
                                  std::int32_t& lightness) {
    const auto shifts = Functions::UintToHSLArray(GetTreeHSL(type));
    hue = shifts[0], saturation = shifts[1], lightness = shifts[2];
}

void ConfigData::GetSeedHSLViaRef(BlockType type, std::int32_t& hue, std::int32_t& saturation,
                                  std::int32_t& lightness) {
    const auto shifts = Functions::UintToHSLArray(GetSeedHSL(type));
    hue = shifts[0], saturation = shifts[1], lightness = shifts[2];
}
