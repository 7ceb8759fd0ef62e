// Something that reacts when the local avatar's body touches it: a loose item, an enemy. Its node needs a Body.
#pragma once

class Player;

struct Touchable {
    virtual ~Touchable() = default;
    virtual void OnTouched(Player& avatar) = 0;
};
