#include "client/ui/hud/ZoomSlider.h"

#include <algorithm>
#include <cmath>

#include "client/session/ControllerHelper.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/framework/FloatingUIElementUtility.h"
#include "client/view/BrindleCamera.h"
#include "engine/device/Input.h"
#include "engine/ui/Thumbs.h"

namespace {
constexpr float notSelectedScale = 0.8f, margin = 56, widestGap = 96, longestWay = 560;
}

void ZoomSlider::Setup(Rectangle* zoomButton) {
    button = zoomButton;
    arrow = BaseMenuUI::FindGameObject(node, "Arrow");
    marks = {BaseMenuUI::FindComponent<Image>(node, "Step")};
    TouchArea* hitArea = BaseMenuUI::FindGameObject(node, "HitArea")->GetOrAddComponent<TouchArea>();
    hitArea->click.Add(this, [this](const PointerEvent& event) {
        PointAt(event.position.y);
        SetArrowPositionFromStep();
    });
    hitArea->beginDrag.Add(this, [this](const PointerEvent& event) { finger = event.finger; });
    FloatingUIElementUtility::zoomLevelChanged.Add(this, [this] {
        if (IsShown()) ForceSetStepByCurrentZoom();
    });
    Hide();
}

// The camera's steps depend on the screen's size.
void ZoomSlider::MakeMarks() {
    const BrindleCamera& camera = *ControllerHelper::brindleCamera;
    startStep = camera.GetMinZoom();
    const auto steps = std::size_t(std::max(2, camera.GetMaxZoom() - startStep + 1));
    for (; marks.size() > steps; marks.pop_back()) Destroy(marks.back()->node);
    while (marks.size() < steps) marks.emplace_back(marks.front()->node->Copy(node)->GetComponent<Image>());
    const float gap = std::min(widestGap, longestWay / float(steps - 1));
    node->rectangle->SetHeight(gap * float(steps - 1) + 2 * margin);
    for (std::size_t step = 0; step < steps; step++) {
        Rectangle* mark = marks[step]->GetRectangle();
        mark->SetAnchoredPosition({mark->AnchoredPosition().x, margin + gap * float(step)});
    }
}

void ZoomSlider::Show(std::optional<int> byFinger) {
    node->SetActive(true);
    MakeMarks();
    finger.reset();
    ForceSetStepByCurrentZoom();
    // The zoom stays as it is until the finger moves on.
    const Input::Touch* touch = byFinger ? Input::FindTouch(*byFinger) : nullptr;
    if (touch) finger = byFinger;
    dragStartOffset = touch ? HeightOf(currentStep) - touch->position.y : 0;
}

void ZoomSlider::Hide() {
    finger.reset();
    node->SetActive(false);
}

void ZoomSlider::Update() {
    if (finger) {  // others are ignored: they may control the avatar
        const Input::Touch* touch = Input::FindTouch(*finger);
        return touch ? PointAt(touch->position.y + dragStartOffset) : Hide();
    }
    for (const Input::Touch& touch : Input::Touches())
        if (touch.phase == Input::Phase::Began && !node->rectangle->Contains(touch.position) &&
            Pointers::TargetOf(touch.finger) != button->node)  // it also takes touches right beside it
            Hide();
}

void ZoomSlider::PointAt(float screenY) {
    const int last = int(marks.size()) - 1;
    const float bottom = HeightOf(0), top = HeightOf(last), y = std::clamp(screenY, bottom, top);
    arrow->SetPosition({arrow->Position().x, y});
    SetStep(int(std::round((y - bottom) / (top - bottom) * float(last))));
}

void ZoomSlider::SetStep(int step) {
    if (std::exchange(currentStep, step) == step) return;
    SetArrowPositionFromStep();
    ControllerHelper::brindleCamera->ChangeZoomLevel(step + startStep);
}

void ZoomSlider::ForceSetStepByCurrentZoom() {
    const int step = ControllerHelper::brindleCamera->GetPixelPerfectZoomLevel() - startStep;
    currentStep = std::clamp(step, 0, int(marks.size()) - 1);
    SetArrowPositionFromStep();
}

void ZoomSlider::SetArrowPositionFromStep() {
    for (int step = 0; step < int(marks.size()); step++) {
        Image* mark = marks[std::size_t(step)];
        const float scale = step == currentStep ? 1 : notSelectedScale;
        mark->SetSprite(step == currentStep ? "ui/hud/StepOn" : "ui/hud/StepOff");
        mark->node->SetLocalScale({scale, scale});
    }
    if (!finger) arrow->SetPosition({arrow->Position().x, HeightOf(currentStep)});
}
