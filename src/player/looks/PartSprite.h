// A picture that belongs to a part of an avatar; in the part's own measure.
#pragma once
#include "engine/draw/DrawList.h"

struct PartSprite {
    const Sprite* sprite = nullptr;
    Vector2 place;
    float angle = 0;  // degrees, around the picture's pivot
    int order = 0;
    Color color;
    ColorShift shift;
    bool visible = true;
    bool staysReadable = false;  // upright, however the avatar turns
};
