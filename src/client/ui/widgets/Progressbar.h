// A bar that shows a part of a whole, 0 to 1. When it is full, its picture is as wide as in the layout. A piece "Light"
// in the picture runs over it again and again while it fills.
#pragma once
#include "engine/ui/Image.h"

class Progressbar : public Component {
public:
    Ref<Image> barImage;     // the first picture below it, unless it is set
    float currentValue = 0;  // can be set directly, too: the bar follows

    void SetProgress(float value);
    void Update() override;

private:
    float maxWidth = -1;
};

// The same, but `mask` cuts off the picture instead of squeezing it.
class ProgressbarCut : public Component {
public:
    Ref<Rectangle> mask;
    float currentValue = 0;  // can be set directly, too: the bar follows

    void SetProgress(float value);
    void Update() override { SetProgress(currentValue); }

private:
    float maxWidth = -1;
};
