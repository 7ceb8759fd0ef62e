#include "client/ui/framework/UIDrawerLayoutElement.h"

UIDrawerLayoutElement::UIDrawerLayoutElement(Rectangle* element, Vector2 direction)
    : element(element), direction(direction), hiddenPlace(GetLocalPos()) {}

void UIDrawerLayoutElement::ActivateObjects(bool activate) {
    visible = activate;
    for (const Ref<Node>& each : toggledObjects)
        if (each) each->SetActive(activate);
}

Tween UIDrawerLayoutElement::Start(Vector2 target, std::function<void()> completed) {
    tweenState = MenuTweenState::Tweening;
    way.Drop();
    way = Tweens::LocalPosition(element->node, target, tweenDuration)
              .With(Ease::QuadOut)
              .WhenDone(this, std::move(completed));
    return way;
}

void UIDrawerLayoutElement::Hide(bool instant) {
    const Tween tween = Start(hiddenPlace, [this] { OnHideComplete(); });
    if (instant) tween.FinishNow();
}

void UIDrawerLayoutElement::Show() {
    Start(hiddenPlace + direction * GetHeight(), [this] {
        OnShowComplete();
        OnTweenComplete();
    });
    ActivateObjects(true);
}

void UIDrawerLayoutElement::TweenTo(Vector2 target, End end, bool doInstant) {
    ActivateObjects(true);
    const Tween tween = Start(target, [this, end] {
        if (end == End::Callback) {
            OnShowComplete();
            OnTweenComplete();
        } else {
            tweenState = end == End::Hidden ? MenuTweenState::Hidden : MenuTweenState::Visible;
        }
    });
    if (doInstant) tween.FinishNow();
}

void UIDrawerLayoutElement::OnHideComplete() {
    ActivateObjects(false);
    tweenState = MenuTweenState::Hidden;
    OnTweenComplete();
}
void UIDrawerLayoutElement::OnShowComplete() {
    ActivateObjects(true);
    tweenState = MenuTweenState::Visible;
}
void UIDrawerLayoutElement::OnTweenComplete() {
    if (onTweenCompleteCallback) onTweenCompleteCallback();
}

void UIDrawerLayoutElement::ToggleVisibility() {
    if (!visible) return Show();
    visible = false;
    Hide();
}
