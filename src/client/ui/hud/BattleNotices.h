// The heads-up display's notices about battles and special worlds.
#pragma once
#include "client/ui/framework/BaseMenuUI.h"
#include "engine/ui/Image.h"

// A banner that slides down when a battle begins or ends. News that arrives while it is down makes it slide up first.
// News that arrives while a screen covers the display isn't shown.
class BattleOnOffNotification : public Component {
public:
    void Setup();  // hidden
    void ShowWhenPossible(bool on);

    void Update() override;

private:
    void Show(bool on);
    void Slide(bool down);
    void HasSlid(bool down);
    std::optional<bool> waiting;  // the latest only
    MenuTweenState tweenState = MenuTweenState::Hidden;
    Tween slide;
    float timeLeft = 0;
};

// A notice that widens beside the button of a special world, and narrows again after a while. Each kind of notice is a
// derived component, which fills the parts of the piece that it needs, and calls Reveal.
class GameplayUISpecialNotification : public Component {
public:
    static constexpr float animationDuration = 0.3f, revealedTimer = 2;

    void Setup();  // once per world
    void Reveal();
    void Hide(bool instant);  // `instant` also drops the waiting notices
    MenuTweenState GetTweenState() const { return tweenState; }

    void Update() override;

protected:
    virtual void CustomSetup() {}  // called by Setup
    virtual void Forget() {}       // drops the waiting notices
    virtual void ShowNext() {}     // of the waiting notices
    bool IsFree() const;           // hidden, and no screen covers the display
    template <class T>
    T* Part(std::string_view path) const {
        return BaseMenuUI::FindComponent<T>(node, path);
    }

private:
    void Widen(bool wide);
    MenuTweenState tweenState = MenuTweenState::Hidden;
    Tween revealTween;
    float maxWidth = 0, timer = 0;
};

// The light that is left in a mine, as a ring. It blinks when little is left, and when some was added.
class GameplayUISpecialTimer : public Component {
public:
    void SetProgress(float progress);
    void PlayEffect() { effectTimeLeft = 0.3f; }
    void Update() override;

private:
    Image* Part(const char* name) const { return BaseMenuUI::FindComponent<Image>(node, name); }
    float effectTimeLeft = 0, warningTime = 0;
};
