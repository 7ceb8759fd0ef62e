// The slider beside the zoom button, for cameras that zoom in steps.
#pragma once
#include "engine/ui/Slider.h"

class ZoomSlider : public Component {
public:
    void Setup();  // takes the camera's steps
    void Show();
    void Hide();
    bool IsShown() const { return node->IsActiveSelf(); }
    void Update() override;  // a touch elsewhere hides it

private:
    void FollowCamera();
    Ref<Slider> slider;
};
