// When another window takes the keys and fingers.
#pragma once
#include "base/Signal.h"

namespace Input {
inline Signal<> focusLost;
}
