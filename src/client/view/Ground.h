// Natural ground is one body: tile by tile it grows darker with the way to free air, the softer ground flows over the
// harder one beside it, and where it ends it has an outline, a cap of snow or a crest of sand. What players build with
// keeps its clean edges. Only pictures change: the world knows nothing of it.
#pragma once
#include <unordered_map>
#include <unordered_set>

#include "client/view/Foliage.h"
#include "client/view/TileView.h"

class Ground : public Drawable {
public:
    void Resize(int width, int height);
    void SetTile(TilePart part, Vector2i tile, const TilePicture& picture);  // what the world wants to show there

    void Awake() override;
    void LateUpdate() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    struct Face {
        int kind = 0;                    // 0: no natural ground; the others from the hardest to the softest
        const Sprite* block = nullptr;   // what it would show among its own kind
        const Sprite* jewels = nullptr;  // in it, which stay bright
        bool isBright = false;           // it glows: only its edges belong to the ground
    };
    struct Cell {
        const Sprite* over = nullptr;  // lies over it and over all darkness
        Face face;
        bool isSolid = false, isFree = true;  // free: nobody has put anything there
        std::uint8_t shade = 0;
        std::uint8_t fringe = 0;  // the kind that hangs over it where it glows
        bool isDark = false;      // some of its pixels are
        bool isWaiting = false;   // for its picture
    };
    struct Area {  // of tiles; empty at first
        int left = 1 << 20, bottom = 1 << 20, right = -1, top = -1;
        void Add(Vector2i tile, int around);
    };
    struct Body {  // the blocks, or the walls behind them
        TilePart part;
        BlockSortingLayerType layer;
        std::vector<Cell> cells;
        Area changed;
        const Sprite* shades = nullptr;  // its darkness, some pixels a tile
        int firstWaiting = 0;            // none before this cell waits for its picture
    };

    const Cell* Find(const Body& body, int x, int y) const;
    void DrawShades(DrawList& list, const Body& body, Vector2i from, Vector2i to) const;
    bool IsAir(const Body& body, int x, int y) const;
    std::pair<Vector2i, Vector2i> TilesIn(const Rect& seen) const;  // the first, and the one after the last
    void FindDepths(Body& body, const Area& changed);
    void ShowWaiting(Body& body);
    void ShowTile(Body& body, int x, int y);
    void PaintShades(Body& body, const Area& area);
    float DarknessAt(const Body& body, int x, int y) const;  // up to 255
    bool IsHeaped(const Body& body, Vector2i free, Vector2i corner) const;
    const Sprite* SpriteFor(const Body& body, int x, int y) const;
    const Sprite* HeapsIn(const Body& body, int x, int y) const;

    int width = 0, height = 0;
    std::unordered_map<const Sprite*, Face> faces;
    std::unordered_set<const Sprite*> growths;
    std::array<Body, 2> bodies{Body{TilePart::Background, BlockSortingLayerType::Background, {}, {}, nullptr},
                               Body{TilePart::Block, BlockSortingLayerType::Block, {}, {}, nullptr}};
    Foliage foliage;
    std::vector<float> depths;  // in tiles to free air; kept for its memory
};
