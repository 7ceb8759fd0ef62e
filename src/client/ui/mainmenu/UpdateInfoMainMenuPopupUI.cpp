// What this version brings. The main menu shows it once when it starts.
#include "client/ui/framework/PopupMenuUI.h"

namespace {
class UpdateInfoMainMenuPopupUI : public PopupMenuUI {
public:
    void FindOwnComponents() override { OnPress("ActionButton", &UpdateInfoMainMenuPopupUI::Close); }
};
const ScreenMaker<UpdateInfoMainMenuPopupUI> ENTRY{Screen::UpdateInfoMainMenuPopupUI};
}  // namespace
