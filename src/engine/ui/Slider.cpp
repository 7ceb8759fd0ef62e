#include "engine/ui/Slider.h"

#include <algorithm>

#include "base/Numbers.h"

void Slider::Awake() {
    for (Event* event : {&down, &beginDrag, &drag})
        event->Add(this, [this](const PointerEvent& finger) { Follow(finger); });
    ShowValue();
}

void Slider::SetRange(double newLowest, double newHighest, bool onlyWholeNumbers) {
    lowest = newLowest;
    highest = std::max(newLowest, newHighest);
    wholeNumbers = onlyWholeNumbers;
    SetValue(value, false);
}

void Slider::SetValue(double newValue, bool tellListeners) {
    if (wholeNumbers) newValue = RoundHalfToEven(newValue);
    newValue = std::clamp(newValue, lowest, highest);
    const bool isNew = newValue != value;
    value = newValue;
    ShowValue();
    if (isNew && tellListeners) changed.Call(value);
}

void Slider::Follow(const PointerEvent& event) {
    if (!interactable) return;
    Rectangle* piece = handle ? handle.Get() : fill.Get();
    Node* parent = piece ? piece->node->Parent() : node;
    const Rectangle& track = parent && parent->rectangle ? *parent->rectangle : *node->rectangle;
    const float length = vertical ? track.Height() : track.Width();
    if (length <= 0) return;
    const Vector2 distance = track.FromScreen(event.position) - Vector2{track.Box().x, track.Box().y};
    const float part = (vertical ? distance.y : distance.x) / length;
    SetValue(lowest + double(std::clamp(part, 0.0f, 1.0f)) * (highest - lowest));
}

void Slider::ShowValue() {
    const float part = highest > lowest ? float((value - lowest) / (highest - lowest)) : 0;
    if (fill) fill->SetAnchors({0, 0}, vertical ? Vector2{1, part} : Vector2{part, 1});
    if (!handle) return;
    const Vector2 min = handle->AnchorMin(), max = handle->AnchorMax();
    vertical ? handle->SetAnchors({min.x, part}, {max.x, part}) : handle->SetAnchors({part, min.y}, {part, max.y});
}
