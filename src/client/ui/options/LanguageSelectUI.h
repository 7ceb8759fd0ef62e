// The languages, each by its own name. In the welcome scene the texts change at once; elsewhere the game restarts, so
// that every screen is rebuilt.
#pragma once
#include "client/ui/framework/PopupMenuUI.h"

class LanguageSelectUI : public PopupMenuUI {
public:
    std::function<void()> chosen;  // set by the welcome scene, to go on from there

    void FindOwnComponents() override;
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override;

    static void Keep(int language, bool atWelcomeScene);  // saves it on this device, and reads its texts

private:
    void ShowLanguages();
    void Confirm();
    int language = 0;
};
