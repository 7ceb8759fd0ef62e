// A piece of a drawer that slides, or grows, between a hidden value and a shown one, and switches others with it.
#pragma once
#include "client/ui/framework/BaseMenuUI.h"
#include "engine/tween/Tween.h"

class UIDrawerLayoutElement : public Object {
public:
    enum class Drives : std::uint8_t { Position, Size };  // of the rectangle, relative to its parent
    // Showing moves the value along `direction` by the element's height.
    UIDrawerLayoutElement(Rectangle* element, Drives drives, Vector2 direction);

    Ref<Rectangle> element;
    bool visible = false;
    MenuTweenState tweenState = MenuTweenState::Hidden;
    static constexpr float tweenDuration = 0.25f;
    std::function<void()> onTweenCompleteCallback, onTweenCompleteOneTimeCallback;
    std::vector<Ref<Node>> toggledObjects;          // on when shown, off when hidden
    std::vector<Ref<Node>> hiddenObjects;           // only switched off
    std::vector<Ref<Component>> toggledComponents;  // enabled when shown

    void SetObjectsToToggle(const std::vector<std::string>& paths);
    void SetObjectsToHide(const std::vector<std::string>& paths);

    virtual void ActivateObjects(bool activate);
    virtual void SetHiddenStateToCurrent();
    virtual void Hide(bool instant = false);
    virtual void Show();
    // How it ends: plainly, with both callbacks, or with the one-time callback alone, which leaves it counted as
    // hidden.
    enum class End : std::uint8_t { Plain, AllCallbacks, OneTimeCallback };
    virtual void TweenTo(Vector2 target, End end, bool doInstant = false);
    bool ToggleVisibility(bool forceClose);

    bool IsTweening() const { return tweenState == MenuTweenState::Tweening; }
    bool IsVisible() const { return visible && !IsTweening(); }
    Vector2 GetLocalPos() const { return element->node->LocalPosition().XY(); }
    Vector2 GetPos() const { return element->node->Position().XY(); }
    void SetLocalPos(Vector2 position) { element->node->SetLocalPosition(position); }
    float GetHeight() const { return float(ScreenScale::GetHeightInPixels(element)); }

protected:
    virtual void OnHideComplete();
    virtual void OnTweenComplete();

private:
    void OnShowComplete();
    Vector2 Value() const;
    void SetValue(Vector2 value);
    Tween Start(Vector2 target, std::function<void()> completed);

    Drives drives;
    Vector2 direction, hiddenState, hiddenStateOffset;
};
