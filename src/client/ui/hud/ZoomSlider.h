// The slider beside the zoom button: a mark for each of the camera's steps, the nearest at the top, and an arrow at the
// present one. A tap on the button leaves it open; a drag from the button moves the arrow until the finger lifts.
#pragma once
#include "engine/ui/Image.h"

class ZoomSlider : public Component {
public:
    void Setup(Rectangle* zoomButton);
    void Show(std::optional<int> byFinger = {});  // the finger that moves the arrow
    void Hide();
    bool IsShown() const { return node->IsActiveSelf(); }
    void Update() override;

private:
    void MakeMarks();
    void ForceSetStepByCurrentZoom();
    void SetStep(int step);
    void SetArrowPositionFromStep();
    float HeightOf(int step) const { return marks[std::size_t(step)]->node->Position().y; }
    void PointAt(float screenY);

    Ref<Rectangle> button;
    Ref<Node> arrow;
    std::vector<Ref<Image>> marks;  // by step
    int startStep = 0, currentStep = -1;
    std::optional<int> finger;
    float dragStartOffset = 0;  // from the finger to the arrow
};
