// How worn items change the drawing of the avatar's other parts, and its speech bubble.
#pragma once
#include "model/config/Bubbles.h"
#include "model/config/rules/BlockSets.h"

enum class PlayerCostumeType : std::int32_t;

namespace ConfigData {
#include "model/config/rules/AvatarLook.def"

// Skin colours: 0 to 14 are the players' choices, 15 to 38 come with items.
constexpr bool IsBlockSkinColorIndexNormal(std::int32_t index) { return index >= 0 && index <= 14; }
constexpr bool IsBlockSkinColorIndexOverriding(std::int32_t index) { return index >= 15 && index <= 38; }

// An item drawn in the eyebrows' layer hides the eyebrows.
inline bool ShouldEyebrowsChildHideEyebrows(BlockType type) { return ShouldUseEyebrowsChild(type); }
std::int32_t GetMeterSortingOrderAdd(BlockType type);  // of the meter that an item shows on the avatar

constexpr SpeechBubbleVisualLookType GetSpeechBubbleVisualLookTypeByPlayerCostumeType(PlayerCostumeType) {
    return SpeechBubbleVisualLookType::Default;
}
SpeechBubbleVisualLookType GetSpeechBubbleVisualLookTypeByPlayerPotionType(BlockType potion);
SpeechBubbleVisualLookType GetSpeechBubbleVisualLookTypeByMagicHotSpotBlockType(BlockType worn);
}  // namespace ConfigData
