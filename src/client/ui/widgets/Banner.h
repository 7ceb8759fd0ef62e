// Slides down from the upper edge of a world's screen to say what has just begun or ended: a picture, or several in
// turn, and a line of text. Players can't close it; it disappears after a while.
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
    float fromTop = 92;        // how far it hangs below the edge, where the bar of experience is
    bool isBoardless = false;  // only the words, for when players must see where they are going
    bool fades = false;        // while it slides, which then takes twice as long
};

class Banner : public Component {
public:
    static constexpr float forGood = std::numeric_limits<float>::infinity();

    // A banner that is already there slides out first. Null without a world's screens.
    static Banner* Show(BannerView view, float seconds = 4);
    static Banner* Current();  // null if none has been shown here

    void Change(BannerView view, float seconds);  // without sliding; of the next banner, if one is waiting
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
