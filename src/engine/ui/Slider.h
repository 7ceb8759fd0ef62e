// A handle on a track that chooses a number.
#pragma once
#include "engine/ui/TouchArea.h"

class Slider : public TouchArea {
public:
    Signal<float> changed;

    Ref<Rectangle> fill, handle;  // their parents are the track; the slider moves their anchors
    bool interactable = true;
    bool vertical = false;  // upward

    float Value() const { return value; }
    void SetValue(float newValue, bool tellListeners = true);
    void SetRange(float newLowest, float newHighest, bool onlyWholeNumbers);
    float Lowest() const { return lowest; }
    float Highest() const { return highest; }

    void Awake() override;

private:
    void Follow(const PointerEvent& event);
    void ShowValue();
    float value = 0, lowest = 0, highest = 1;
    bool wholeNumbers = false;
};
