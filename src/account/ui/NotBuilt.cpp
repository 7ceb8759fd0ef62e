// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "account/ui/MainMenuAccountPopup.h"
#include "account/ui/TermsPopupUI.h"

// clang-format off
void MainMenuAccountPopup::Setup(Popup) { NotBuilt("MainMenuAccountPopup::Setup"); }
void TermsPopupUI::SetupTermsPopup(PopupEvent) { NotBuilt("TermsPopupUI::SetupTermsPopup"); }
