// A choice among several clicks more softly than a button that does something; else it is pressed like one.
//     OnClick("NextItemButton", [this] { Select(*this, [this] { Step(1); }); });
// In rows Rows::OnChoose does it.
#pragma once
#include <functional>

class BaseMenuUI;

void Select(const BaseMenuUI& screen, const std::function<void()>& choose);
