// Something to which something happens when the local avatar's body meets it: a loose item, an enemy. It needs a Body.
#pragma once

class Player;

struct Touchable {
    virtual ~Touchable() = default;
    virtual void OnTouched(Player& avatar) = 0;
};
