// The picture inside a card's frame: a creature, a character, an item, or an avatar in its clothes. Each is made once
// and kept.
#pragma once
#include "engine/draw/Still.h"
#include "model/player/CollectionCardData.h"

struct Sprite;

struct CardPicture {
    const Sprite* sprite = nullptr;
    Still avatar;  // its feet at the origin, in scene units; empty if there is a sprite
};

namespace CardPictures {
const CardPicture& Of(Card card);
}
