// Slides down from the upper edge of a world's screen to say what has just begun or ended: a picture, or several in
// turn, and a line of text. Nobody can close it; it goes by itself.
//     Banner::Show({.frames = {Sprites::Find("ui/runs/Complete")}, .text = Text("RUN_COMPLETE")});
#pragma once
#include <limits>
#include <string>
#include <vector>

#include "client/ui/framework/BaseMenuUI.h"

struct BannerView {
    std::vector<const Sprite*> frames;
    float secondsPerFrame = 0.3f;
    std::string text;
    float fromTop = 92;        // it hangs that far below the edge, where the bar of experience is
    bool isBoardless = false;  // only the words: who sees them has to see his way, too
    bool fades = false;        // while it slides, which then takes twice as long
};

class Banner : public Component {
public:
    static constexpr float forGood = std::numeric_limits<float>::infinity();

    // What hangs there slides out first. Null without a world's screens.
    static Banner* Show(BannerView view, float seconds = 4);
    static Banner* Current();  // null when none was ever shown here

    void Change(BannerView view, float seconds);  // at once, where it hangs, or what is to come
    void SetText(const std::string& text);
    void Hide();
    bool IsShown() const { return state != MenuTweenState::Hidden; }

    void Update() override;

private:
    void SlideIn();
    void SlideOut();
    Tween Slide(float toY, float toAlpha);
    float HiddenY() const;

    BannerView view;
    std::optional<BannerView> next;  // once this one has slid out
    float secondsLeft = 0, nextSeconds = 0, frameTime = 0;
    std::size_t frame = 0;
    MenuTweenState state = MenuTweenState::Hidden;
    Tween slide, fade;
};
