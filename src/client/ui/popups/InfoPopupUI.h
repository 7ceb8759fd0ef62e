// A short notice in a world, which disappears after three seconds, whatever the player does. A new one replaces the
// last.
//     InfoPopupUI::Say(Text("TRADE_BLOCKED"), name);
#pragma once
#include "client/ui/framework/BaseMenuUI.h"

class InfoPopupUI : public BaseMenuUI {
public:
    static void Say(const std::string& title, const std::string& body);

    bool IsPartOfMenuStack() const override { return false; }
    void SetupMenu(int width, int height) override;
    void DoVisualRefresh() override;
    Routine DoShowAnimation(bool doInstant) override;
    Routine DoHideAnimation(bool doInstant) override;
    void SetPlayerMenuStatusIcon(bool) override {}
    void OnMisclick() override {}
    void Update() override;

private:
    static constexpr float maxWindowLifetime = 3;
    inline static std::string titleText, infoText;  // of the next showing
    void Fade(bool show);
    void HideCompleted();
    float windowLifetime = 0;
};
