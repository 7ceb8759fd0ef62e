// A small sign over the head that goes with a gesture: hearts, notes, a raincloud.
#pragma once
#include <vector>

#include "player/looks/PartSprite.h"

class PlayerBodyExpressionEffectAnimation {
public:
    void Activate(const std::vector<const Sprite*>& pictures);  // none ends it
    void Update();
    const PartSprite& Picture() const { return picture; }

private:
    const std::vector<const Sprite*>* frames = nullptr;
    std::size_t frameIndex = 0;
    float timer = 0;
    PartSprite picture;
};
