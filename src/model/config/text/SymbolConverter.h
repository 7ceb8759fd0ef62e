// Emoji and pictographs that players type are sent and stored as tags of the rich text, <sprite="emj" name="1f600">,
// named by the character's number; flags and skin tones by two of them, "1f1eb-1f1ee".
//     const std::string sent = ProfanityFilter::Censor(SymbolConverter::ConvertSymbolsToSpriteTags(typed));
#pragma once
#include <string>
#include <string_view>

namespace SymbolConverter {
std::string ConvertSymbolsToSpriteTags(std::string_view text);
std::string ConvertSpriteTagsToSymbols(std::string_view text);  // for editing; empty if a tag is broken
}  // namespace SymbolConverter
