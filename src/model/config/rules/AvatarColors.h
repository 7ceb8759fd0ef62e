// The colours of skin, eyebrows and eyelids.
#pragma once
#include "model/config/Tint.h"
#include "model/config/rules/BlockSets.h"

namespace ConfigData {
#include "model/config/rules/AvatarColors.def"

// By index in the palettes; the default if it is out of range.
HueSaturationBrightnessTint GetSkinColor(std::int32_t index);
HueSaturationBrightnessTint GetEyebrowsColor(std::int32_t index);
std::int32_t GetSkinColorIndexByWeaponHit(BlockType weapon);

// Eyelids match what is worn over them.
HueSaturationBrightnessTint GetEyeLidsColorByFaceType(BlockType face);
HueSaturationBrightnessTint GetEyeLidsColorByEyebrowsType(BlockType eyebrows);
HueSaturationBrightnessTint GetEyeLidsColorByGlassesType(BlockType glasses);
}  // namespace ConfigData
