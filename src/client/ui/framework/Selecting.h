// A choice among several clicks more softly than a button that does something; else it is pressed like one.
//     OnClick("Genders/Male", [this] { Select(*this, [this] { Choose(Gender::Male); }); });
#pragma once
#include <functional>

class BaseMenuUI;

void Select(const BaseMenuUI& screen, const std::function<void()>& choose);
