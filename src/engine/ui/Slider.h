// A handle on a track that chooses a number.
#pragma once
#include "engine/ui/TouchArea.h"

class Slider : public TouchArea {
public:
    Signal<double> changed;

    Ref<Rectangle> fill, handle;  // their parents are the track; the slider moves their anchors
    bool interactable = true;
    bool vertical = false;  // upward

    // Exact for every whole number of 32 bits.
    double Value() const { return value; }
    void SetValue(double newValue, bool tellListeners = true);
    void SetRange(double newLowest, double newHighest, bool onlyWholeNumbers);
    double Lowest() const { return lowest; }
    double Highest() const { return highest; }

    void Awake() override;

private:
    void Follow(const PointerEvent& event);
    void ShowValue();
    double value = 0, lowest = 0, highest = 1;
    bool wholeNumbers = false;
};
