// For a choice among several: the same as a press of a button, but with a softer click.
//     OnClick("NextItemButton", [this] { Select(*this, [this] { Step(1); }); });
// In rows, use Rows::OnChoose.
#pragma once
#include <functional>

class BaseMenuUI;

void Select(const BaseMenuUI& screen, const std::function<void()>& choose);
