// A bubble that pops up over something in the world and keeps its size in step with the zoom.
#pragma once
#include "engine/tween/Tween.h"
#include "engine/ui/Rectangle.h"

enum class BubbleTweenState : std::uint8_t { Unknown, Showing, Hiding, Shown, Hidden };

class SimpleBubble : public Object {
public:
    // `parent` has a child "Bubble", the picture.
    SimpleBubble(Rectangle* parent, float animationSpeed, std::optional<Vector2> customScale = {});
    SimpleBubble(const SimpleBubble&) = delete;

    BubbleTweenState tweenState = BubbleTweenState::Unknown;
    Ref<Rectangle> bubbleBase, bubble;
    Vector2 shownScale;  // at the normal zoom

    // Without animation `doAfterTween` isn't called.
    virtual void Show(bool forced = false, std::function<void()> doAfterTween = {});
    void Hide(bool forced = false, std::function<void()> doAfterTween = {});
    bool IsShown() const { return tweenState == BubbleTweenState::Showing || tweenState == BubbleTweenState::Shown; }
    virtual void SetLocalPos(Vector2 position);

protected:
    virtual void UpdateScaleOnZoom();
    virtual void ShowCompleted() { tweenState = BubbleTweenState::Shown; }
    virtual void HideCompleted();

private:
    void ScaleTo(Vector2 scale, std::function<void()> completed, std::function<void()> doAfterTween);
    float animationSpeed;
    Tween bubbleTween;
};
