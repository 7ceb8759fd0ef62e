// The dark pictures under screens: three layers, and the one that the tutorial uses.
#include <algorithm>

#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/popups/ShowOverUI.h"
#include "engine/device/Window.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layouts.h"
#include "features/tutorial/Tutorial.h"

namespace {
Image* MakeVeil(const char* name, Node* parent) {
    Image* veil = CreatePiece(name, parent)->AddComponent<Image>();
    veil->color = Color::FromBytes(16, 10, 24);
    return veil;
}
}  // namespace

void RootUI::MakeBlackVeils() {
    for (int layer = 0; layer < blackVeilLayerCount; layer++) {
        blackVeilGraphics[std::size_t(layer)] = MakeVeil("BlackVeil", parentForMenus);
        blackVeilGraphics[std::size_t(layer)]->GetRectangle()->Fill();
        HideBlackVeil(true, layer);
    }
}

BlackVeilTweenState RootUI::VeilState(int layer) const { return blackVeilTweenStates.at(std::size_t(layer)); }

bool RootUI::IsVeilLayerUsed(int layer) const {
    return std::any_of(orderOfMenus.begin(), orderOfMenus.end(), [&](Screen screen) {
        const BaseMenuUI* menu = GetMenufromCache(screen);
        return menu && menu->DoesMenuNeedBlackVeil() && menu->GetBlackVeilLayer() == layer;
    });
}

float RootUI::TopMostVeilAlpha() const {
    const BaseMenuUI* topMost = GetMenufromCache(GetTopMostMenuItem());
    return topMost ? topMost->GetBlackVeilAlpha() : BaseMenuUI::defaultBlackVeilAlpha;
}

void RootUI::ShowBlackVeil(bool instantShow, int siblingIndex, int layer, float alpha) {
    ShowOverUI::Hide();
    GameplayUI* hud = layer == 0 ? GetUIElementOfType<GameplayUI>() : nullptr;
    if (hud) {
        hud->FadeMainUIButtons(0);
        hud->MoveUIDrawers(false);
    }
    ShowVeil(instantShow, siblingIndex, layer, alpha);
}

// Puts the veil directly below its screen, whose index drops by one if the veil was further down.
void RootUI::PlaceVeil(int layer, int siblingIndex) {
    Node* veil = blackVeilGraphics.at(std::size_t(layer))->node;
    veil->SetSiblingIndex(std::max(0, siblingIndex - (veil->SiblingIndex() < siblingIndex ? 1 : 0)));
}

void RootUI::ShowVeil(bool instantShow, int siblingIndex, int layer, float alpha) {
    const auto index = std::size_t(layer);
    Image* veil = blackVeilGraphics.at(index);
    if (!veil) return;
    blackVeilTweenStates[index] = BlackVeilTweenState::Showing;
    PlaceVeil(layer, siblingIndex);
    veil->node->SetActive(true);
    if (blackVeilUITweens[index].IsRunning()) {
        blackVeilUITweens[index].FinishNow();
        StartRoutine(ForceBlackVeilToValueWhenReady(alpha, layer));
        return;
    }
    BlackVeilAnimation(
        alpha, instantShow, [this, index] { blackVeilTweenStates[index] = BlackVeilTweenState::Visible; }, layer);
}

void RootUI::HideBlackVeil(bool instantHide, int layer) {
    HideBlackVeilAndIgnoreUI(instantHide, layer);
    GameplayUI* hud = layer == 0 && !orderOfMenus.empty() ? GetUIElementOfType<GameplayUI>() : nullptr;
    if (!hud) return;
    hud->FadeMainUIButtons(1);
    if (hud->movementAndActionButtonState <= MovementAndActionButtonState::FishingWithFishOn) hud->MoveUIDrawers(true);
}

void RootUI::HideBlackVeilAndIgnoreUI(bool instantHide, int layer) {
    if (layer < 0 || layer >= blackVeilLayerCount || !blackVeilGraphics[std::size_t(layer)]) return;
    blackVeilTweenStates[std::size_t(layer)] = BlackVeilTweenState::Hiding;
    BlackVeilAnimation(
        blackVeilMinAlpha, instantHide, [this, layer] { DeactivateBlackVeil(layer); }, layer);
    if (!instantHide) return;
    blackVeilGraphics[std::size_t(layer)]->SetAlpha(0);
    DeactivateBlackVeil(layer);
}

void RootUI::BlackVeilAnimation(float newAlpha, bool forced, std::function<void()> doAfterTween, int layer) {
    Image* veil = blackVeilGraphics[std::size_t(layer)];
    Tween& tween = blackVeilUITweens[std::size_t(layer)];
    if (forced) {
        tween.FinishNow();
        return veil->SetAlpha(newAlpha);
    }
    tween = Tweens::Alpha(veil, newAlpha, blackVeilFadeDuration).WhenDone(this, std::move(doAfterTween));
}

// Waits for a fade that was cut short, which still has to settle the layer's state.
Routine RootUI::ForceBlackVeilToValueWhenReady(float newAlpha, int layer) {
    const auto index = std::size_t(layer);
    while (blackVeilTweenStates[index] == BlackVeilTweenState::Hiding ||
           blackVeilTweenStates[index] == BlackVeilTweenState::Showing)
        co_await Wait::EndOfFrame();
    if (newAlpha != 0) {
        blackVeilTweenStates[index] = BlackVeilTweenState::Visible;
        blackVeilGraphics[index]->node->SetActive(true);
    }
    blackVeilGraphics[index]->SetAlpha(newAlpha);
}

void RootUI::DeactivateBlackVeil(int layer) {
    blackVeilTweenStates[std::size_t(layer)] = BlackVeilTweenState::Hidden;
    blackVeilGraphics[std::size_t(layer)]->node->SetActive(false);
}

bool RootUI::IsAnyBlackVeilTweening() const {
    return std::any_of(blackVeilUITweens.begin(), blackVeilUITweens.end(),
                       [](const Tween& tween) { return tween.IsRunning(); });
}

std::vector<Node*> RootUI::GetCurrentBlackVeils() const {
    std::vector<Node*> shown;
    for (const Ref<Image>& veil : blackVeilGraphics)
        if (veil && veil->IsActiveAndEnabled()) shown.push_back(veil->node);
    return shown;
}

// --- The tutorial's veil, which leaves one piece of a screen bright

void RootUI::ShowTutorialBlackVeil(Node* target, float fadeDuration, float customAlpha) {
    if (!tutorialBlackVeil) {
        tutorialBlackVeil = MakeVeil("TutorialBlackVeil", parentForMenus);
        tutorialBlackVeil->SetAlpha(0);
        tutorialBlackVeil->node->AddComponent<LayoutPiece>()->ignored = true;
    }
    float factor = 1;  // makes up for the scales of the target's parents
    for (Node* outer = target->Parent(); outer && outer != parentForMenus; outer = outer->Parent()) {
        if (outer->Parent()) outer->SetSiblingIndex(outer->Parent()->ChildCount() - 1);
        factor /= outer->LocalScale().y;
    }
    Node* veil = tutorialBlackVeil->node;
    const Vector2 screen = Window::Size();
    veil->SetParent(target->Parent(), false);
    veil->SetPosition(screen / 2);
    veil->SetLocalScale({1, 1});
    veil->rectangle->SetSize(screen * factor);
    target->SetSiblingIndex(target->Parent()->ChildCount() - 1);
    veil->SetSiblingIndex(std::max(0, target->SiblingIndex() - 1));
    veil->SetActive(true);
    tutorialBlackVeilTween.FinishNow();
    const float alpha = customAlpha == -1 ? BaseMenuUI::defaultBlackVeilAlpha : customAlpha;
    if (fadeDuration > 0)
        tutorialBlackVeilTween = Tweens::Alpha(tutorialBlackVeil.Get(), alpha, fadeDuration);
    else
        tutorialBlackVeil->SetAlpha(alpha);
}

void RootUI::HideTutorialBlackVeil(float fadeDuration) {
    if (!tutorialBlackVeil) return;
    tutorialBlackVeilTween.FinishNow();
    const auto end = [this] { tutorialBlackVeil->node->SetActive(false); };
    if (fadeDuration > 0) {
        tutorialBlackVeilTween =
            Tweens::Alpha(tutorialBlackVeil.Get(), blackVeilMinAlpha, fadeDuration).WhenDone(this, [end] {
                end();
                Tutorial::DoTutorialBotArrows();
            });
    } else {
        tutorialBlackVeil->SetAlpha(blackVeilMinAlpha);
        end();
    }
}
