// The tabs along the bottom of the main menu. The chosen one stands out; badges draw the player to what is new.
#pragma once
#include <array>

#include "engine/ui/Image.h"
#include "ui/framework/BaseMenuUI.h"
#include "ui/widgets/HoppingBadge.h"

class MainMenuBottomBar : public BaseMenuUI {
public:
    static float HeightOn(int screenHeight);

    void FindOwnComponents() override;
    void SetLocalizedTexts() override;
    void SetupMenu(int width, int height) override;
    void OnMisclick() override {}

    void AnimateShowBottomBar() { SlideTo(0); }
    void AnimateHideBottomBar() { SlideTo(-1.5f); }
    void HighlightButtonAsSelected(Screen page);
    void WorldsButtonClicked() { TabClicked(Screen::MainMenuWorlds); }
    void PersonalButtonClicked() { TabClicked(Screen::MainMenuPersonal); }
    void ShowBadge(Screen page);
    void HideBadge(Screen page);

private:
    struct Tab {
        Ref<Button> button;
        Ref<Rectangle> background;
        Ref<Label> label;
        Ref<Image> badge;
        HoppingBadge hopping;
    };
    Tab* TabOf(Screen page);
    void TabClicked(Screen page);
    void Raise(Tab& tab, bool up);
    void SlideTo(float heights);
    std::array<Tab, 5> tabs;
    Screen selected = Screen::None;
};
