// Buttons that act once, and screens that close as soon as they can.
#include "client/audio/AudioManager.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Selecting.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/popups/QueuedPopupUI.h"

void BaseMenuUI::Press(const std::function<void()>& handler) const {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    const PopupRequests::Asking questions(screen);
    handler();
}

void Select(const BaseMenuUI& screen, const std::function<void()>& choose) {
    if (!screen.ShouldWeHandleButtonPress()) return;
    AudioManager::Play(SoundType::SelectionClick);
    choose();
}

Button* BaseMenuUI::OnPress(std::string_view path, std::function<void()> handler) {
    return OnClick(path, [this, handler = std::move(handler)] { Press(handler); });
}

static Routine HideWhenShown(BaseMenuUI* menu) {
    while (menu->tweenState == MenuTweenState::Tweening) {
        co_await Wait::NextFrame();
    }
    if (menu->tweenState == MenuTweenState::Visible) menu->Close();
}

void BaseMenuUI::Close() {
    if (RootUI* root = ControllerHelper::rootUI) return root->Close(screen);
    MainMenuLogic* mainMenu = MainMenuLogic::GetInstance();
    if (tweenState == MenuTweenState::Hidden) return;
    if (tweenState == MenuTweenState::Tweening)
        StartRoutine(HideWhenShown(this));
    else if (mainMenu)
        mainMenu->HidePopup(screen);
    else
        HideMenu(false);  // the first scenes show their popups themselves
}
