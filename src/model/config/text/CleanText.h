// Cleans texts that players write for others: on signs, over radios, in bottles. Emoji become tags, bad words
// friendlier ones, and tags that would break the bubble are removed. A text is cleaned once it has been typed, and can
// be cleaned again.
#pragma once
#include <cstdint>
#include <string>

enum class TextUse : std::uint8_t { Sign, Radio, Bottle };
std::string CleanText(TextUse use, const std::string& typed);
// The same for received texts, whose sender may use a modified client. Returns nothing if the text is too long to have
// been typed.
std::string CleanToShow(TextUse use, const std::string& received);
