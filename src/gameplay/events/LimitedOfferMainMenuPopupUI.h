// Reminds the player of an offer that ends soon.
#pragma once
#include <string>

#include "ui/framework/PopupMenuUI.h"
#include "ui/popups/PopupEvents.h"

struct IapItem;

class LimitedOfferMainMenuPopupUI : public PopupMenuUI {
public:
    static void SetPopupValue(const IapItem& item, const std::string& localizedPrice, PopupEvent buy, PopupEvent close);
};
