// A small picture on a button that hops every other second: something new waits behind it.
#pragma once
#include <optional>

#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"

class HoppingBadge {
public:
    void Show(Image* icon);
    void Hide(Image* icon);

private:
    void Rest(Rectangle* icon);
    Tween hop;
    std::optional<float> restingY;  // known once it was shown
};
