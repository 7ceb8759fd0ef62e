#pragma once
#include <functional>

// The settings of the ten expressions at hand, where others can also be unlocked.
namespace ExpressionSettings {
void Open(std::function<void()> whenDone);
}
