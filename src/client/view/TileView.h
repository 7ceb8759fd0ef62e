// What the world's tiles show. There is no node for each of them: every kind of picture is a flat array with one place
// a tile, drawn where the camera looks.
//
//     tiles->Set(TilePart::Block, point, {.sprite = sprite, .offset = offset, .layer = BlockSortingLayerType::Block});
//     tiles->Clear(TilePart::Block, point);
#pragma once
#include <array>
#include <span>
#include <unordered_map>

#include "client/view/SpriteStorage.h"
#include "engine/draw/Drawable.h"
#include "model/config/ItemTypes.h"
#include "model/world/WorldEnums.h"

enum class TilePart {
    Background,
    Block,
    Effect,  // over the block, animated with it
    Light,   // a block's glow
    ShadowCenter,
    ShadowRight,
    ShadowBottom,
    ShadowCorner,
    Water,
    WaterFall,  // its foam
    Wiring,
    Count
};

struct TilePicture {
    const Sprite* sprite = nullptr;         // without one nothing is drawn
    Vector2 offset;                         // of the sprite's place from the tile's centre, in scene units
    Vector2 scale{1, 1};                    // around the picture's middle
    float rotation = 0;                     // degrees around the tile's centre
    const Material* flow = nullptr;         // moves the picture's surface: water, conveyors
    std::span<const Sprite* const> frames;  // of what moves with that surface
    Color color;
    BlockSortingLayerType layer = BlockSortingLayerType::Block;
    std::int16_t order = 0;
    bool visible = true;
    bool additive = false;  // light adds itself to what lies behind
    bool floats = false;    // a block that bobs up and down, with all that belongs to it
};

class TileView : public Drawable {
public:
    void Resize(int width, int height);  // forgets all pictures and attachments
    int Width() const { return width; }
    int Height() const { return height; }

    void Set(TilePart part, Vector2i tile, const TilePicture& picture);
    void Clear(TilePart part, Vector2i tile) { Set(part, tile, {}); }
    void ClearBlock(Vector2i tile);  // the block with its effect, light, shadows and attachment
    // For small changes; a tile outside the world has one that nobody sees.
    TilePicture& At(TilePart part, Vector2i tile);
    bool Has(TilePart part, Vector2i tile) { return At(part, tile).sprite != nullptr; }
    bool HidesWhatLiesBehind(Vector2i tile) const;

    // A node at the tile's centre for what a picture cannot be: characters, displayed items, numbers. Made when first
    // asked for; it ends with the block.
    Node* Attachment(Vector2i tile);
    Node* FindAttachment(Vector2i tile) const;  // null when there is none

    // Cracks of four stages, 0 to 3, over a tile's picture; -1 makes it whole again. A cracked tile shows neither its
    // effect nor its light or foam, and its surface stands still.
    void SetCracks(TilePart part, Vector2i tile, int stage);
    bool IsCracked(TilePart part, Vector2i tile) const;
    // Draws the tile and its parts larger for a moment.
    void Swell(TilePart part, Vector2i tile, float scale, float seconds);

    // It lay in the last picture, or near enough to reach into it.
    bool IsSeen(Vector2i tile) const {
        return tile.x >= seenFrom.x && tile.y >= seenFrom.y && tile.x < seenTo.x && tile.y < seenTo.y;
    }

    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    struct Mark {  // what few tiles have
        int stage = -1;
        float scale = 1, secondsLeft = 0;
    };
    int Index(Vector2i tile) const;               // -1 outside the world
    Mark MarkOf(TilePart part, int index) const;  // that of the picture which the part belongs to
    void DrawPicture(DrawList& list, TilePart part, int index, Vector2 centre, const TilePicture& picture) const;

    int width = 0, height = 0;
    std::array<std::vector<TilePicture>, std::size_t(TilePart::Count)> parts;
    std::unordered_map<int, Ref<Node>> attachments;                                 // by tile index
    std::array<std::unordered_map<int, Mark>, std::size_t(TilePart::Count)> marks;  // by tile index
    TilePicture nowhere;
    Vector2i seenFrom, seenTo;
    float floatPhase = 0, lift = 0;  // of floating blocks
};
