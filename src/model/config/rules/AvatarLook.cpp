#include "model/config/rules/AvatarLook.h"

#include "model/config/rules/AvatarMovement.h"
#include "model/config/rules/Pick.h"

using enum BlockType;
using Look = SpeechBubbleVisualLookType;

std::int32_t ConfigData::GetMeterSortingOrderAdd(BlockType type) { return IsLargeSuit(type) ? 31 : 1; }

Look ConfigData::GetSpeechBubbleVisualLookTypeByPlayerPotionType(BlockType potion) {
    return Pick(potion,
                {{PotionSpeechBubbleElf, Look::Elf},
                 {PotionSpeechBubbleOrc, Look::Orc},
                 {PotionSpeechBubbleSanta, Look::Santa},
                 {PotionSpeechBubbleCrescentTongue, Look::CrescentTongue}},
                Look::Default);
}

Look ConfigData::GetSpeechBubbleVisualLookTypeByMagicHotSpotBlockType(BlockType worn) {
    return Pick(worn,
                {{MagicSpeechBubbleDark, Look::Dark},
                 {EarRingPink, Look::ValentinesDay},
                 {EarsHeadphonesScifi, Look::DefaultItalic},
                 {EarRingGoldspeech, Look::Gold}},
                Look::Default);
}
