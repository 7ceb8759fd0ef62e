// The parser of each table kind. Each empties what it fills, so that reading a table again replaces it.
#pragma once
#include <string_view>

namespace oCsvParser {
void ParseWorldBlocks(std::string_view input);
void ParseDefaultsForBlocks(std::string_view input);
void ParseCommonValues(std::string_view input);
void ParseLocalizationMaster(std::string_view input);
void ParseLocalizationItems(std::string_view input);
}  // namespace oCsvParser
