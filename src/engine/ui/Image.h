// A picture in the interface, or a plain coloured rectangle if it has none.
#pragma once
#include "engine/ui/Widget.h"

enum class ImageMode : std::uint8_t {
    Stretched,
    Fitted,  // keeps its proportions, in the middle; pixel art is only enlarged in steps of a half
    Sliced,  // its borders, a third on each side, keep their width; the middle stretches
    Tiled,
    FilledLeft,  // only a part is seen, from the left...
    FilledRight,
    FilledBottom,
    FilledTop,
    FilledRound,  // ... or clockwise from the top
};

class Image : public Widget {
public:
    const Sprite* sprite = nullptr;
    const Sprite* spriteForNow = nullptr;  // if set, it is shown instead: a pressed button's
    ImageMode mode = ImageMode::Stretched;
    float fillAmount = 1;  // for the filled modes; clamped to the range from 0 to 1
    float pixelSize = 0;   // screen pixels per pixel of the art, for borders and tiles; 0: Canvas::ArtPixel()
    ColorShift shift;
    Blend blend = Blend::Alpha;
    bool flipX = false, flipY = false;

    Image() { isTouchTarget = true; }
    void SetSprite(std::string_view name);  // by its name in the atlas; a missing one is logged once

    void Draw(DrawList& list, const Paint& paint) override;
    Vector2 PreferredSize(float width) const override;

private:
    void DrawPicture(DrawList& list, const Paint& paint, const Rect& box) const;
    void AddPart(DrawList& list, const Paint& paint, const Rect& box, const Rect& seen) const;
    Rect FittedIn(const Rect& box) const;
    void DrawSliced(DrawList& list, const Paint& paint, const Rect& box) const;
    void DrawTiled(DrawList& list, const Paint& paint, const Rect& box) const;
    void DrawRound(DrawList& list, const Paint& paint, const Rect& box) const;
};
