// Draws natural ground as one body: it gets darker with the distance to free air, softer ground flows over harder
// ground next to it, and its edges have an outline, a cap of snow or a crest of sand. Building materials keep their
// clean edges. Only pictures change, not the world.
#pragma once
#include <unordered_map>
#include <unordered_set>

#include "client/view/Foliage.h"
#include "client/view/TileView.h"

class Ground : public Drawable {
public:
    void Resize(int width, int height);
    void SetTile(TilePart part, Vector2i tile, const TilePicture& picture);  // the picture that the world wants there

    void Awake() override;
    void LateUpdate() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    struct Face {
        int kind = 0;                    // 0: no natural ground; the others from the hardest to the softest
        const Sprite* block = nullptr;   // its picture when surrounded by its own kind
        const Sprite* jewels = nullptr;  // in it, which stay bright
        bool isBright = false;           // it glows: only its edges belong to the ground
    };
    struct Cell {
        const Sprite* over = nullptr;  // drawn over it, and over all darkness
        Face face;
        bool isSolid = false, isFree = true;  // free: nobody has put anything there
        std::uint8_t shade = 0;
        std::uint8_t fringe = 0;  // if it glows, the kind of ground that hangs over its edges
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
        const Sprite* shades = nullptr;  // its darkness, some pixels per tile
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
    std::vector<float> depths;  // in tiles to free air; kept to reuse its memory
};
