// A single veil darkens the menu. Normally it is on the popups' layer, below them. To highlight a piece of a page, it
// moves directly behind that piece.
#include <algorithm>

#include "client/ui/mainmenu/MainMenuLogic.h"
#include "engine/device/Window.h"

void MainMenuLogic::ShowBlackVeil(bool instantShow, int siblingIndex) {
    BlackVeilAnimation(BaseMenuUI::defaultBlackVeilAlpha, instantShow);
    Node* veil = blackVeilGraphic->node;
    veil->SetSiblingIndex(veil->SiblingIndex() < siblingIndex ? siblingIndex - 1 : siblingIndex);
}

Image* MainMenuLogic::GetBlackVeil() const {
    return popupsBlackVeil->node->IsActive() ? popupsBlackVeil : blackVeilGraphic;
}

void MainMenuLogic::HideBlackVeil(bool instantHide) {
    popupsBlackVeil->node->SetActive(false);
    const std::vector<BaseMenuUI*> open = OpenPopups();
    const auto needsVeil = [](const BaseMenuUI* popup) {
        return popup->tweenState == MenuTweenState::Visible && popup->DoesMenuNeedBlackVeil();
    };
    if (open.size() < 2 || std::ranges::none_of(open, needsVeil)) BlackVeilAnimation(0, instantHide);
}

// Hiding deactivates the veil at once, so that the next popup needn't wait for the fade.
void MainMenuLogic::BlackVeilAnimation(float newAlpha, bool forced) {
    constexpr float duration = 0.3f;
    blackVeilUITween.FinishNow();
    blackVeilGraphic->node->SetActive(newAlpha > 0);
    blackVeilUITween = Tweens::Alpha(blackVeilGraphic.Get(), newAlpha, duration).With(Ease::QuadOut);
    if (newAlpha == 0) blackVeilUITween.WhenDone(this, [this] { PutBlackVeilHome(); });
    if (forced) blackVeilUITween.FinishNow();
}

void MainMenuLogic::PutBlackVeilHome() {
    if (blackVeilGraphic->node->Parent() != transformPopups) blackVeilGraphic->node->SetParent(transformPopups, false);
}

// Works with any position and scale of the parent.
void MainMenuLogic::CoverScreenWithBlackVeil() {
    Node* veil = blackVeilGraphic->node;
    const Rectangle& parent = *veil->Parent()->rectangle;
    const Vector2 low = parent.FromScreen({}), high = parent.FromScreen(Window::Size()), middle = (low + high) / 2;
    veil->rectangle->SetSize(high - low);
    veil->SetLocalPosition({middle.x, middle.y});
}

void MainMenuLogic::BringInFrontOfBlackVeil(Node* targetElement) {
    Node *veil = blackVeilGraphic->node, *parent = targetElement->Parent();
    veil->SetParent(parent, false);
    veil->SetSiblingIndex(parent->ChildCount() - 1);
    targetElement->SetSiblingIndex(parent->ChildCount() - 1);
}
