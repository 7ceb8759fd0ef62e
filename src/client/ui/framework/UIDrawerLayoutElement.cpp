#include "client/ui/framework/UIDrawerLayoutElement.h"

UIDrawerLayoutElement::UIDrawerLayoutElement(Rectangle* element, Drives drives, Vector2 direction)
    : element(element), drives(drives), direction(direction), hiddenState(Value()) {}

Vector2 UIDrawerLayoutElement::Value() const { return drives == Drives::Size ? element->Size() : GetLocalPos(); }
void UIDrawerLayoutElement::SetValue(Vector2 value) {
    drives == Drives::Size ? element->SetSize(value) : SetLocalPos(value);
}

namespace {
std::vector<Ref<Node>> FindAll(const Ref<Rectangle>& element, const std::vector<std::string>& paths) {
    std::vector<Ref<Node>> found;
    for (const std::string& path : paths) found.emplace_back(BaseMenuUI::FindGameObject(element->node, path));
    return found;
}
}  // namespace
void UIDrawerLayoutElement::SetObjectsToToggle(const std::vector<std::string>& paths) {
    toggledObjects = FindAll(element, paths);
}
void UIDrawerLayoutElement::SetObjectsToHide(const std::vector<std::string>& paths) {
    hiddenObjects = FindAll(element, paths);
}

void UIDrawerLayoutElement::ActivateObjects(bool activate) {
    visible = activate;
    for (const Ref<Component>& each : toggledComponents)
        if (each) each->SetEnabled(activate);
    for (const Ref<Node>& each : toggledObjects)
        if (each) each->SetActive(activate);
    for (const Ref<Node>& each : hiddenObjects)
        if (each && !activate) each->SetActive(false);
}

void UIDrawerLayoutElement::SetHiddenStateToCurrent() {
    hiddenState = Value();
    hiddenStateOffset = {};
}

Tween UIDrawerLayoutElement::Start(Vector2 target, std::function<void()> completed) {
    const Tween tween = drives == Drives::Size ? Tweens::Size(element, target, tweenDuration)
                                               : Tweens::LocalPosition(element->node, target, tweenDuration);
    tweenState = MenuTweenState::Tweening;
    return tween.With(Ease::QuadOut).WhenDone(this, std::move(completed));
}

void UIDrawerLayoutElement::Hide(bool instant) {
    const Vector2 target = hiddenState + hiddenStateOffset;
    if (!instant) {
        Start(target, [this] { OnHideComplete(); });
        return;
    }
    SetValue(target);
    OnHideComplete();
}

void UIDrawerLayoutElement::Show() {
    Start(hiddenState + hiddenStateOffset + direction * GetHeight(), [this] {
        OnShowComplete();
        OnTweenComplete();
    });
    ActivateObjects(true);
}

void UIDrawerLayoutElement::TweenTo(Vector2 target, End end, bool doInstant) {
    ActivateObjects(true);
    const Tween tween = Start(target, [this, end] {
        if (end == End::AllCallbacks) {
            OnShowComplete();
            OnTweenComplete();
        } else if (end == End::OneTimeCallback) {
            if (const auto call = std::exchange(onTweenCompleteOneTimeCallback, nullptr)) call();
            tweenState = MenuTweenState::Hidden;
        } else {
            tweenState = MenuTweenState::Visible;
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
    if (const auto call = std::exchange(onTweenCompleteOneTimeCallback, nullptr)) call();
}

bool UIDrawerLayoutElement::ToggleVisibility(bool forceClose) {
    if (!forceClose && !visible) {
        Show();
        return true;
    }
    visible = false;
    Hide();
    return false;
}
