// The languages, each by its own name. In the welcome scene the texts change at once; elsewhere the game begins anew,
// so that every screen is built again.
#pragma once
#include "client/ui/framework/PopupMenuUI.h"

class LanguageSelectUI : public PopupMenuUI {
public:
    std::function<void()> chosen;  // the welcome scene's, which goes on from here

    void FindOwnComponents() override;
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override;

    static void Keep(int language, bool atWelcomeScene);  // on this device, and read its texts

private:
    void ShowLanguages();
    void Confirm();
    int language = 0;
};
