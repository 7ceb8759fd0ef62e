// The looks of text bubbles in the world: over signs and the like, and over speaking avatars.
#pragma once
#include <cstdint>

enum class SignBubbleVisualLookType : std::int32_t {
    Default,
    Speech,
    TombStone,
    Butterfly,
    Diploma,
    Heart,
    Lore,
    RESET_VALUE
};

enum class SpeechBubbleVisualLookType : std::int32_t {
    Default,
    Dark,
    ValentinesDay,
    Elf,
    Orc,
    Santa,
    DefaultItalic,
    Gold,
    CrescentTongue,
    RESET_VALUE
};
