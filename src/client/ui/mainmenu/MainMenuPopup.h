// The small popups that the main menu takes from its pools. Several may be open at once.
#pragma once
#include <string>

#include "client/ui/framework/PopupMenuUI.h"

struct ItemPack;

// clang-format off
enum class Popup : std::uint8_t {
    NotEnoughDiamonds, NotEnoughSpace, BuyPack, RandomPack, Message, PersonalSelectName, PersonalSetRecoveryEmail,
    PersonalLogin, PersonalSendRecovery, ButtonPopup, BuyIAP
};
// clang-format on

class MainMenuPopup : public PopupMenuUI {
public:
    struct Content {
        Popup type = Popup::Message;
        const ItemPack* pack = nullptr;
        int price = 0, inventorySlots = 0;
        std::string title, subtitle1, subtitle2, description, positiveLabel;
        void (MainMenuPopup::*positiveAction)() = nullptr;
        const char* icon = nullptr;
    };
    Content content;  // of the next showing

    void GetMoreMoneyClicked();
    void GetMoreInventoryClicked();
};
