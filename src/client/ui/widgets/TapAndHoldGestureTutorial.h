// The ring of a holding finger, which the tutorial shows without a touch.
#pragma once
#include "engine/ui/Image.h"

class TapAndHoldGestureTutorial : public Component {
public:
    void Init();
    void AnimateForTutorial(Vector2 position);  // starts filling there, or moves there
    void StopAnimationForTutorial();
    bool IsActive() const { return activated; }

    void Update() override;

private:
    void Activate(bool activate);
    void Animate();

    Ref<Image> progressRing;
    Ref<Node> circle;
    float maxScale = 1, tapAndHoldTimer = 0;
    bool activated = false;
};
