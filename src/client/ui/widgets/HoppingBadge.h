// A small picture on a button that hops every other second: something new waits behind it.
#pragma once
#include <optional>

#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"

class HoppingBadge {
public:
    void Show(Image* icon, float later = 0);  // seconds more until it hops first
    void Rest(Image* icon);                   // stays, but hops no more
    void Hide(Image* icon);

private:
    Tween hop;
    std::optional<float> restingY;  // known once it was shown
};
