// What is seen on a card besides its frame: a creature, a character, a thing, or an avatar that stands there in its
// clothes. Each is made once and kept.
#pragma once
#include "engine/draw/Still.h"
#include "model/player/CollectionCardData.h"

struct Sprite;

struct CardPicture {
    const Sprite* sprite = nullptr;
    Still avatar;  // its feet at the origin, in scene units; empty with a sprite
};

namespace CardPictures {
const CardPicture& Of(Card card);
}
