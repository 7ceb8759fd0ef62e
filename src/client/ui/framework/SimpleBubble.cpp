#include "client/ui/framework/SimpleBubble.h"

#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/framework/FloatingUIElementUtility.h"

namespace {
constexpr Vector2 hiddenScale{BaseMenuUI::globalHiddenScale, BaseMenuUI::globalHiddenScale};
float ZoomScale() { return FloatingUIElementUtility::GetTextZoomScale(FloatTextTypes::Buttons); }
}  // namespace

SimpleBubble::SimpleBubble(Rectangle* parent, float animationSpeed, std::optional<Vector2> customScale)
    : bubbleBase(parent), animationSpeed(animationSpeed) {
    const Node* picture = parent->node->Find("Bubble");
    bubble = picture ? picture->rectangle : nullptr;
    const float normal = ScreenScale::dpiFactor();
    shownScale = customScale.value_or(Vector2{normal, normal});
    FloatingUIElementUtility::zoomLevelChanged.Add(this, [this] { UpdateScaleOnZoom(); });
}

void SimpleBubble::UpdateScaleOnZoom() {
    if (tweenState == BubbleTweenState::Hiding || tweenState == BubbleTweenState::Hidden || !bubbleBase) return;
    bubbleBase->node->SetLocalScale(shownScale * ZoomScale());
}

void SimpleBubble::Show(bool forced, std::function<void()> doAfterTween) {
    if (!bubbleBase) return;
    if (tweenState == BubbleTweenState::Hiding) bubbleTween.Drop();
    bubbleBase->node->SetActive(true);
    if (forced) {
        bubbleBase->node->SetLocalScale(shownScale * ZoomScale());
        return ShowCompleted();
    }
    tweenState = BubbleTweenState::Showing;
    ScaleTo(
        shownScale * ZoomScale(), [this] { ShowCompleted(); }, std::move(doAfterTween));
}

void SimpleBubble::Hide(bool forced, std::function<void()> doAfterTween) {
    if (tweenState == BubbleTweenState::Hiding || !bubbleBase) return;
    if (tweenState == BubbleTweenState::Showing) bubbleTween.Drop();
    tweenState = BubbleTweenState::Hiding;
    if (forced) {
        bubbleBase->node->SetLocalScale(hiddenScale);
        return HideCompleted();
    }
    ScaleTo(
        hiddenScale, [this] { HideCompleted(); }, std::move(doAfterTween));
}

void SimpleBubble::ScaleTo(Vector2 scale, std::function<void()> completed, std::function<void()> doAfterTween) {
    bubbleTween = Tweens::Scale(bubbleBase->node, scale, animationSpeed).WhenDone(this, std::move(completed));
    if (doAfterTween) bubbleTween.WhenDone(this, std::move(doAfterTween));
}

void SimpleBubble::HideCompleted() {
    tweenState = BubbleTweenState::Hidden;
    if (bubbleBase) bubbleBase->node->SetActive(false);
}

void SimpleBubble::SetLocalPos(Vector2 position) {
    if (bubbleBase) bubbleBase->node->SetLocalPosition(position);
}
