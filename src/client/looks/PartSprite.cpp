#include "client/looks/PartSprite.h"

#include "base/Turn.h"
#include "model/config/Tint.h"

Vector2 PartSprite::Turned(Vector2 way) const { return ::Turned(way, Toward(angle)); }

void PartSprite::HangOn(const PartSprite& carrier, Vector2 fromPivot) {
    place = carrier.Point(fromPivot);
    angle = carrier.angle;
    visible = carrier.visible;
}

// A negative brightness scales the picture's light instead of subtracting from it, and a positive one only counts half:
// otherwise the darkest skins would lose their shading in black, and the palest theirs in white.
void PartSprite::Paint(const HueSaturationBrightnessTint& tint, bool shifts) {
    color = tint.tintColor.WithAlpha(color.a);
    shift = {};
    if (!shifts) return;
    shift = ColorShift::FromHSL(tint.hue, std::max(tint.saturation, -100), std::max(tint.brightness, 0) / 2);
    const float light = 1 + 0.0082f * float(std::clamp(tint.brightness, -100, 0));
    color = {color.r * light, color.g * light, color.b * light, color.a};
}
