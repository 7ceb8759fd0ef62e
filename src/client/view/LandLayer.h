// One layer of a landscape: a picture that repeats sideways, and whose lowest row is continued downwards. Only the
// visible part is drawn, on whole pixels of the screen: between two of them it would blur, and cost far more to draw.
#pragma once
#include "engine/draw/DrawList.h"

class LandLayer {
public:
    static std::vector<const LandLayer*> Of(const std::vector<const Sprite*>& pictures);  // null for null

    const Sprite& picture;

    // One of the repeated pictures has its pivot at `place`.
    void Draw(DrawList& list, Vector2 place, Vector2 scale, const Rect& seen, SortKey key, Color tint = {}) const;
    float HidesBelow(const DrawList& list, Vector2 place, Vector2 scale) const;  // anything further away

private:
    explicit LandLayer(const Sprite& picture);
    Rect AreaAt(const DrawList& list, Vector2 place, Vector2 scale) const;

    Sprite lowestRow;
    float emptyShare = 0, solidShare = 0;  // of its height: rows without anything at the top, opaque ones at the bottom
};
