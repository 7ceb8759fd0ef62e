// A gift in the main menu, which the player opens with a tap.
#pragma once
#include "ui/framework/PopupMenuUI.h"
#include "ui/popups/PopupEvents.h"

struct FreePrize;  // what it is, and how the popup presents it

class FreePrizeClaimPopupUI : public PopupMenuUI {
public:
    static void SetPopupValue(const FreePrize& prize, PopupEvent positiveButtonAction, PopupEvent negativeButtonAction);
};
