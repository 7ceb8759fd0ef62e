// Draws each crown of leaves as one body: light at the upper left and dark at the lower right, with one outline around
// it.
#pragma once
#include <vector>

#include "client/view/TileView.h"

class Foliage {
public:
    void Resize(int width, int height);
    void SetTile(Vector2i tile, const TilePicture& picture);
    void Show(TileView& tiles);  // after changes
    void DrawOutlines(DrawList& list, Vector2i from, Vector2i to) const;

private:
    struct Leaves {
        const Sprite* sheet = nullptr;  // the same leaves in all degrees of light
        BlockSortingLayerType layer{};
        std::int16_t order = 0;
    };
    struct Crown {
        std::vector<Vector2i> tiles;
        Vector2i upperLeft, lowerRight;
    };
    bool IsLeaves(Vector2i tile) const;
    void Gather(Vector2i first, Crown& crown);

    int width = 0, height = 0, count = 0;
    bool isChanged = false;
    std::vector<Leaves> cells;
    std::vector<bool> isSeen;
};
