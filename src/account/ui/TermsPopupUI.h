// The legal texts, which a player has to accept once.
#pragma once
#include "ui/framework/PopupMenuUI.h"
#include "ui/popups/PopupEvents.h"

class TermsPopupUI : public PopupMenuUI {
public:
    static void SetupTermsPopup(PopupEvent positiveAction);
};
