// One layer of a landscape: a picture that repeats sideways, and whose lowest row goes on downward. Only what is seen
// of it is drawn, and on whole pixels of the screen: between two of them it would blur, and cost far more to draw.
#pragma once
#include "engine/draw/DrawList.h"

class LandLayer {
public:
    static std::vector<const LandLayer*> Of(const std::vector<const Sprite*>& pictures);  // none for none

    const Sprite& picture;

    // One of the pictures stands with its pivot at `place`.
    void Draw(DrawList& list, Vector2 place, Vector2 scale, const Rect& seen, SortKey key, Color tint = {}) const;
    float HidesBelow(const DrawList& list, Vector2 place, Vector2 scale) const;  // whatever is farther

private:
    explicit LandLayer(const Sprite& picture);
    Rect AreaAt(const DrawList& list, Vector2 place, Vector2 scale) const;

    Sprite lowestRow;
    float emptyShare = 0, solidShare = 0;  // of its height: rows without anything at the top, opaque ones at the bottom
};
