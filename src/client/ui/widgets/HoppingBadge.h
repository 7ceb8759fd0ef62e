// A small picture on a button that hops every other second: something new waits behind it.
#pragma once
#include <optional>

#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"

class HoppingBadge {
public:
    void Show(Image* icon, float later = 0);  // `later`: extra seconds before the first hop
    void Rest(Image* icon);                   // stays, but stops hopping
    void Hide(Image* icon);

private:
    Tween hop;
    std::optional<float> restingY;  // known once it was shown
};
