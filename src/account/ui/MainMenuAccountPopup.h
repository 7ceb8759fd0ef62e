// The account's forms: a name, a recovery address, a login.
#pragma once
#include <string>

#include "base/Signal.h"
#include "ui/framework/PopupMenuUI.h"

enum class Popup : std::uint8_t;

class MainMenuAccountPopup : public PopupMenuUI {
public:
    inline static Signal<const std::string&> OnUserNameUpdated, OnUserRecoveryEmailUpdated;  // once they are registered
    void Setup(Popup popupType);
};
