// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "ui/widgets/TapAndHoldGestureTutorial.h"

// clang-format off
void TapAndHoldGestureTutorial::Init() { NotBuilt("TapAndHoldGestureTutorial::Init"); }
