// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "ui/popups/SimpleBluePopupUI.h"

// clang-format off
void SimpleBluePopupUI::SetImageCustomSize(Vector2, Vector2) { NotBuilt("SimpleBluePopupUI::SetImageCustomSize"); }
SimpleBluePopupUI* SimpleBluePopupUI::SetupAndShow(const std::string&, const std::string&, const std::string&, const std::string&) { NotBuilt("SimpleBluePopupUI::SetupAndShow"); return {}; }
void SimpleBluePopupUI::SetupButtons(PopupEvent, const std::string&, PopupEvent, const std::string&) { NotBuilt("SimpleBluePopupUI::SetupButtons"); }
