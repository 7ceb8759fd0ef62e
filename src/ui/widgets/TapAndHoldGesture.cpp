/*
 * Grows a ring at a pressed finger and tells when it was held long enough. Init finds the images
 * and has to come first. Triggered starts the hold when the pointer goes down and reports on its
 * release whether it was completed; in between, Update takes the state from Holding to
 * Highlighting. A lost finger, a second touch or too much movement ends it through Reset, after
 * which the ring shrinks and hides.
 */
#include "ui/widgets/TapAndHoldGesture.h"

#include <algorithm>

#include "engine/device/Input.h"
#include "engine/scene/Clock.h"
#include "ui/framework/BaseMenuUI.h"

void TapAndHoldGesture::Init() {
    progressRing = GetComponent<Image>();
    circle = BaseMenuUI::FindComponent<Image>(node, "Circle");
    // The threshold keeps its length on the glass: at 528 dpi it is twice the number. It is scaled
    // in place, so Init is to run once.
    scrollThreshold *= ScreenScale::dpi() / 264;
    Show(false);
}

void TapAndHoldGesture::Show(bool on) { node->SetActive(on); }

bool TapAndHoldGesture::Triggered(const PointerEvent& event, bool pointerDown, Object* caller,
                                  std::optional<float> allowedOffset, std::function<void()> instantAction,
                                  bool allowMovement) {
    if (!pointerDown) {
        // Read before Reset, which changes the state and clears wasTriggered. After an action
        // fired in Update the state is Scrolling, so the release returns false.
        const bool completed = state == GestureState::Highlighting;
        Reset();
        wasTriggered |= completed;
        return completed;
    }
    lastCaller = caller;
    action = std::move(instantAction);
    allowedMovement = allowedOffset ? std::optional(*allowedOffset * ScreenScale::dpi() / 264) : std::nullopt;
    finger = event.finger;
    start = event.position;
    followsFinger = allowMovement;
    timer = 0;
    wasCanceledByMovement = wasTriggered = false;
    state = GestureState::Holding;
    Show(true);
    node->SetPosition(start);
    node->SetSiblingIndex(node->Parent()->ChildCount() - 1);
    return false;
}

void TapAndHoldGesture::Reset() {
    node->SetLocalRotation(0);
    state = GestureState::Scrolling;
    wasTriggered = false;
}

void TapAndHoldGesture::Animate(float direction) {
    timer = std::max(0.0f, timer + Clock::deltaTime * direction);
    // Nothing shows until minShowTime. At a progress of 0.15 the ring has half its scale and the
    // inner circle a quarter.
    const float progress = std::max(0.0f, (timer - minShowTime) / (tapAndHoldThreshold - minShowTime));
    const float scale = std::min(1.0f, progress / 0.3f), inner = std::min(1.0f, progress / 0.6f);
    progressRing->fillAmount = progress;
    node->SetLocalScale({scale, scale});
    circle->node->SetLocalScale({inner, inner});
}

void TapAndHoldGesture::Update() {
    const Input::Touch* touch = Input::FindTouch(finger);
    if (state != GestureState::Holding && state != GestureState::Highlighting) {  // the ring shrinks away
        Animate(-2);
        if (timer <= 0) Show(false);
        return;
    }
    if (!touch || Input::Touches().size() > 1) return Reset();
    if (state == GestureState::Holding) {
        Animate(1);
        if (timer >= tapAndHoldThreshold) state = GestureState::Highlighting;
    } else {
        node->SetLocalRotation(node->LocalRotation() + 100 * Clock::deltaTime);
    }
    if (followsFinger) node->SetPosition(touch->position);
    const float moved = Distance(touch->position, start);
    // Without an allowed movement this compares `moved` with itself, which is never greater, so a
    // highlighted hold then survives any distance.
    const bool left =
        state == GestureState::Holding ? moved > scrollThreshold : moved > allowedMovement.value_or(moved);
    if (left) {
        wasCanceledByMovement = !followsFinger;
        return Reset();
    }
    if (state != GestureState::Highlighting || !allowedMovement || !action) return;
    // Reset clears wasTriggered, so the flag is set after it. The action is taken out before it is
    // called, so one that starts a new hold doesn't lose what it sets.
    Reset();
    wasTriggered = true;
    const auto now = std::exchange(action, nullptr);
    now();
}
