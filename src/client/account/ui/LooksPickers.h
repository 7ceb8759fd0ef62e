// Lists from which players choose a skin tone and a country's flag. They are also used to create a character.
#pragma once
#include <functional>
#include <string_view>

class BaseMenuUI;

namespace LooksPickers {
// Rows of the layouts SkinSwatch and FlagCell.
void ShowSkins(const BaseMenuUI& screen, std::string_view pattern, int chosenTone, std::function<void(int)> choose);
void ShowFlags(const BaseMenuUI& screen, std::string_view pattern, int chosenCountry, std::function<void(int)> choose);
}  // namespace LooksPickers
