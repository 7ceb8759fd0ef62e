// The tabs along the bottom of the main menu. The chosen one stands out; badges draw attention to what is new.
#pragma once
#include <array>

#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/widgets/HoppingBadge.h"
#include "engine/ui/Image.h"

class MainMenuBottomBar : public BaseMenuUI {
public:
    enum class Badge : std::uint8_t { News, Account, Social, LiveStream, FreeGems, Shop };

    static MainMenuBottomBar* GetInstance();  // null outside the main menu
    static float HeightOn(int screenHeight);

    void AnimateShowBottomBar() { SlideTo(0); }
    void EnableButtonObjects();
    void DisableButtonObjects();

    void TabClicked(Screen page);
    void WorldsButtonClicked() { TabClicked(Screen::MainMenuWorlds); }
    void PersonalButtonClicked() { TabClicked(Screen::MainMenuPersonal); }
    void HighlightButtonAsSelected(Screen page);

    void ShowBadge(Badge badge);  // it hops until it is hidden
    void HideBadge(Badge badge);
    bool IsShown(Badge badge) const { return marks[std::size_t(badge)].image->node->IsActiveSelf(); }

    void FindOwnComponents() override;
    void SetLocalizedTexts() override;
    void SetupMenu(int width, int height) override;
    void OnMisclick() override {}

private:
    static constexpr float outOfView = -1.5f;  // in its own heights

    struct Tab {
        Ref<Button> button;
        Ref<Image> background, icon;
        Ref<Label> label;
    };
    struct Mark {
        Ref<Image> image;
        HoppingBadge hopping;
    };
    void UpdateBadgesAfterTap(Screen page);
    void PlaceShadows(std::size_t chosen);
    void SlideTo(float heights);

    std::array<Tab, 5> tabs;
    std::array<Mark, 6> marks;
    Ref<Rectangle> rectTransformShadowLeft, rectTransformShadowRight;
};
