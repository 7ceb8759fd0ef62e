// Called when another window gets the keys and touches.
#pragma once
#include "base/Signal.h"

namespace Input {
inline Signal<> focusLost;
}
