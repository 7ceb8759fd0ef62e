// A bar that shows a part of a whole, 0 to 1. Its picture is as wide as the layout drew it when it is full. A piece
// "Light" in the picture runs over it again and again while it fills.
#pragma once
#include "engine/ui/Image.h"

class Progressbar : public Component {
public:
    Ref<Image> barImage;     // the first picture below it, unless it is set
    float currentValue = 0;  // may be written, too: the bar follows

    void SetProgress(float value);
    void Update() override;

private:
    float maxWidth = -1;
};

// The same, cut off instead of squeezed: `barImage` stands in a rectangle that clips.
class ProgressbarCut : public Component {
public:
    Ref<Rectangle> mask;
    float currentValue = 0;  // may be written, too: the bar follows

    void SetProgress(float value);
    void Update() override { SetProgress(currentValue); }

private:
    float maxWidth = -1;
};
