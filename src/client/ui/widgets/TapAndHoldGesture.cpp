#include "client/ui/widgets/TapAndHoldGesture.h"

#include <algorithm>

#include "client/ui/framework/BaseMenuUI.h"
#include "engine/scene/Clock.h"

namespace {
// 1 on a screen with 264 dots to the inch.
float Density() { return ScreenScale::globalScaleFactorForMenus() * ScreenScale::dpiFactorRaw(); }
}  // namespace

void TapAndHoldGesture::Init() {
    progressRing = GetComponent<Image>();
    circle = BaseMenuUI::FindComponent<Image>(node, "Circle");
    maxScale = Density() / 2;
    scrollThreshold *= Density();
    Activate(false);
}

void TapAndHoldGesture::Activate(bool activate) {
    activated = activate;
    progressRing->SetEnabled(activate);
    circle->node->SetActive(activate);
}

bool TapAndHoldGesture::Triggered(const PointerEvent& event, bool pointerDown, std::optional<float> allowedOffset,
                                  std::function<void()> instantAction, bool allowMovement) {
    if (!pointerDown) {
        const bool completed = state == GestureState::Highlighting;
        Reset();
        return wasTriggered = completed;
    }
    instantTriggerAction = std::move(instantAction);
    allowedMovementOffset = allowedOffset ? std::optional(*allowedOffset / Density()) : std::nullopt;
    finger = event.finger;
    lastInputPos = event.position;
    followsFinger = allowMovement;
    wasCanceledByMovement = wasTriggered = false;
    state = GestureState::Holding;  // the ring goes on from its present size: a second try completes sooner
    Activate(true);
    node->SetPosition(lastInputPos);
    return false;
}

void TapAndHoldGesture::Reset() {
    node->SetLocalRotation(0);
    state = GestureState::Scrolling;
    wasTriggered = followsFinger = false;
}

void TapAndHoldGesture::Animate(float direction) {
    tapAndHoldTimer = std::max(0.0f, tapAndHoldTimer + Clock::deltaTime * direction);
    const float progress = std::max(0.0f, (tapAndHoldTimer - minShowTime) / (tapAndHoldThreshold - minShowTime));
    const float outer = maxScale * std::min(1.0f, progress / 0.3f), inner = std::min(1.0f, progress / 0.6f);
    progressRing->fillAmount = progress;
    node->SetLocalScale({outer, outer});
    circle->node->SetLocalScale({inner, inner});
}

void TapAndHoldGesture::Update() {
    const Input::Touch* touch = Input::FindTouch(finger);
    UpdateState(touch);
    if (!activated) return;
    if (state == GestureState::Holding || state == GestureState::Highlighting) return CheckMovement(*touch);
    if (tapAndHoldTimer > 0) return Animate(-2);
    Activate(false);
}

void TapAndHoldGesture::UpdateState(const Input::Touch* touch) {
    if (state == GestureState::Unknown || state == GestureState::Scrolling) {
        for (const Input::Touch& any : Input::Touches())
            if (any.phase == Input::Phase::Began) wasCanceledByMovement = false;
        return;
    }
    if (!touch || touch->phase == Input::Phase::Ended) return Reset();
    if (followsFinger) node->SetPosition(touch->position);
    if (state == GestureState::Highlighting)
        return node->SetLocalRotation(node->LocalRotation() + rotationSpeed * Clock::deltaTime);
    node->SetSiblingIndex(node->Parent()->ChildCount() - 1);
    Animate(touch->phase == Input::Phase::Began ? 0 : 1);  // deltaTime passed before the touch began
    if (tapAndHoldTimer >= tapAndHoldThreshold) state = GestureState::Highlighting;
}

void TapAndHoldGesture::CheckMovement(const Input::Touch& touch) {
    if (state == GestureState::Holding) {
        if (Input::Touches().size() > 1) return Reset();
        CancelIfFurtherThan(scrollThreshold, touch);
    } else if (allowedMovementOffset && !CancelIfFurtherThan(*allowedMovementOffset, touch) && instantTriggerAction) {
        Reset();
        wasTriggered = true;
        std::exchange(instantTriggerAction, nullptr)();
    }
}

bool TapAndHoldGesture::CancelIfFurtherThan(float distance, const Input::Touch& touch) {
    if (Distance(touch.position, lastInputPos) <= distance) return false;
    wasCanceledByMovement = !followsFinger;
    Reset();
    return true;
}
