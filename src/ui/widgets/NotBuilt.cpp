// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "ui/widgets/BotPopupUI.h"
#include "ui/widgets/TapAndHoldGestureTutorial.h"

// clang-format off
void BotPopupUI::Show(Vector2, Vector2, const std::string&) { NotBuilt("BotPopupUI::Show"); }
void TapAndHoldGestureTutorial::Init() { NotBuilt("TapAndHoldGestureTutorial::Init"); }
