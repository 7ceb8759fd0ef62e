// A piece of a drawer that slides between a hidden place and a shown one, and switches other pieces with it.
#pragma once
#include "client/ui/framework/BaseMenuUI.h"
#include "engine/tween/Tween.h"

class UIDrawerLayoutElement : public Object {
public:
    UIDrawerLayoutElement(Rectangle* element, Vector2 direction);  // along which showing moves it by its height

    Ref<Rectangle> element;
    bool visible = false;
    MenuTweenState tweenState = MenuTweenState::Hidden;
    static constexpr float tweenDuration = 0.25f;
    std::function<void()> onTweenCompleteCallback;
    std::vector<Ref<Node>> toggledObjects;  // on when shown, off when hidden

    void ActivateObjects(bool activate);
    void SetHiddenStateToCurrent() { hiddenPlace = GetLocalPos(); }
    void Hide(bool instant = false);
    void Show();
    void ToggleVisibility();
    enum class End : std::uint8_t { Plain, Callback, Hidden };  // shown, shown with the callback, counted as hidden
    void TweenTo(Vector2 target, End end, bool doInstant = false);

    bool IsTweening() const { return tweenState == MenuTweenState::Tweening; }
    Vector2 GetLocalPos() const { return element->node->LocalPosition().XY(); }
    Vector2 GetPos() const { return element->node->Position().XY(); }
    void SetLocalPos(Vector2 position) { element->node->SetLocalPosition(position); }
    float GetHeight() const { return float(ScreenScale::GetHeightInPixels(element)); }

private:
    void OnHideComplete();
    void OnShowComplete();
    void OnTweenComplete();
    Tween Start(Vector2 target, std::function<void()> completed);

    Vector2 direction, hiddenPlace;
    Tween way;  // only one: two at once would pull it back and forth forever
};
