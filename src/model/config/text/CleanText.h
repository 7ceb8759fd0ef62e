// What players write for others to read: on signs, over radios, in bottles. Emoji become tags, bad words friendlier
// ones, and tags that would break the bubble go. A text is cleaned when typing ends, and may be cleaned again.
#pragma once
#include <cstdint>
#include <string>

enum class TextUse : std::uint8_t { Sign, Radio, Bottle };
std::string CleanText(TextUse use, const std::string& typed);
// The same for what comes from others, who may have a client of their own: nothing of a text that nobody could type.
std::string CleanToShow(TextUse use, const std::string& received);
