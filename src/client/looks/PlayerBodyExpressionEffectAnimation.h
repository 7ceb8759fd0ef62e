// A small sign over the head that goes with a gesture: hearts, notes, a raincloud.
#pragma once
#include <string>
#include <vector>

#include "client/looks/PartSprite.h"

class PlayerBodyExpressionEffectAnimation {
public:
    void Activate(const std::string& pictures);  // "moods/love", with moods/love@1 and so on; "" ends it
    void Update();
    const PartSprite& Picture() const { return picture; }

private:
    std::vector<const Sprite*> frames;
    std::size_t frameIndex = 0;
    float timer = 0;
    PartSprite picture;
};
