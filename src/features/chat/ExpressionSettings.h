#pragma once
#include <functional>

// The ten expressions at hand: which ones, and what it takes to have others.
namespace ExpressionSettings {
void Open(std::function<void()> whenDone);
}
