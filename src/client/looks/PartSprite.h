// A picture that belongs to a part of an avatar, in the part's coordinates.
#pragma once
#include "engine/draw/DrawList.h"

struct HueSaturationBrightnessTint;

struct PartSprite {
    const Sprite* sprite = nullptr;
    Vector2 place;
    float angle = 0;  // degrees, around the picture's pivot
    int order = 0;
    Color color;
    ColorShift shift;
    bool visible = true;
    bool staysReadable = false;  // upright, however the avatar turns

    Vector2 Turned(Vector2 way) const;
    Vector2 Point(Vector2 fromPivot) const { return place + Turned(fromPivot); }
    void HangOn(const PartSprite& carrier, Vector2 fromPivot);  // turned and hidden with it
    // Skin also takes the tint's colour shift, clothes only its colour. The opacity stays.
    void Paint(const HueSaturationBrightnessTint& tint, bool shifts);
};
