// What players choose of their looks: a skin tone, a country's flag. The lists serve the character's creation, too.
#pragma once
#include <functional>
#include <string_view>

class BaseMenuUI;

namespace LooksPickers {
// Rows of the layouts SkinSwatch and FlagCell.
void ShowSkins(const BaseMenuUI& screen, std::string_view pattern, int chosenTone, std::function<void(int)> choose);
void ShowFlags(const BaseMenuUI& screen, std::string_view pattern, int chosenCountry, std::function<void(int)> choose);
}  // namespace LooksPickers
