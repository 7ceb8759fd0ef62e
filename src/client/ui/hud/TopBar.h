// A bar that slides in from above, behind the chat's drawer, and covers nothing: a boss's health, the time that is
// left. Its layout has a piece `TopItems` with a `TitleLabel`.
#pragma once
#include "client/ui/framework/BaseMenuUI.h"

class TopBar : public BaseMenuUI {
public:
    void SetupMenu(int width, int height) override;
    bool IsPartOfMenuStack() const override { return false; }
    void SetPlayerMenuStatusIcon(bool) override {}
    void OnMisclick() override {}
    Routine DoShowAnimation(bool doInstant) override;
    Routine DoHideAnimation(bool doInstant) override;
    static bool IsAnyShown();
    static bool Crosses(const Rect& words);  // whether a text at that place on the screen would overlap a bar

protected:
    virtual void Comes() {}
    virtual void Goes() {}

private:
    static constexpr Vector2 above{0, 200};
    void Slide(Vector2 to, MenuTweenState atTheEnd);
    Ref<Rectangle> items;
    inline static std::vector<Ref<TopBar>> all;
};
