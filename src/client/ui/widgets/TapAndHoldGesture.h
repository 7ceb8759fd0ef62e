// Tells taps, holds and scrolls apart, and draws the ring that grows under a holding finger. There is one for the whole
// scene: a touched piece passes its events to `Triggered`, and checks the result before it treats a touch as a tap.
#pragma once
#include "engine/device/Input.h"
#include "engine/ui/Image.h"
#include "engine/ui/TouchArea.h"

class TapAndHoldGesture : public Component {
public:
    enum class GestureState : std::uint8_t { Unknown, Scrolling, Holding, Highlighting };

    float tapAndHoldThreshold = 0.6f, minShowTime = 0.4f;  // seconds: until it counts, and until the ring shows
    float scrollThreshold = 25;                            // pixels, on a screen with 264 to the inch
    float rotationSpeed = 100;                             // degrees a second, once the ring is full
    bool wasCanceledByMovement = false;                    // until the next finger comes down

    void Init();
    // True for the release that ends a completed hold. With `allowedOffset` the finger may move that far after
    // completing, and `instantAction` runs without waiting for the release. With `allowMovement` the ring follows the
    // finger, and scrolling doesn't cancel the tap.
    bool Triggered(const PointerEvent& event, bool pointerDown, std::optional<float> allowedOffset = {},
                   std::function<void()> instantAction = {}, bool allowMovement = false);
    bool WasTriggered() { return std::exchange(wasTriggered, false); }
    void Reset();

    void Update() override;

private:
    void Activate(bool activate);
    void Animate(float direction);
    void UpdateState(const Input::Touch* touch);
    void CheckMovement(const Input::Touch& touch);
    bool CancelIfFurtherThan(float distance, const Input::Touch& touch);

    Ref<Image> progressRing, circle;
    float maxScale = 1;
    GestureState state = GestureState::Unknown;
    int finger = 0;
    float tapAndHoldTimer = 0;
    bool activated = false, wasTriggered = false, followsFinger = false;
    Vector2 lastInputPos;  // where the finger came down
    std::optional<float> allowedMovementOffset;
    std::function<void()> instantTriggerAction;
};
