// The pictures of the world's tiles. There is no node for each of them: every kind of picture is a flat array with one
// element per tile, drawn where the camera looks.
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
    Vector2 offset;                         // from the tile's centre, in scene units
    Vector2 scale{1, 1};                    // around the picture's middle
    float rotation = 0;                     // degrees around the tile's centre
    const Material* flow = nullptr;         // moves the picture's surface: water, conveyors
    std::span<const Sprite* const> frames;  // of an animation that moves with that surface
    Color color;
    BlockSortingLayerType layer = BlockSortingLayerType::Block;
    std::int16_t order = 0;
    bool visible = true;
    bool additive = false;  // like light, added to what is behind it
    bool floats = false;    // a block that bobs up and down, with its effect, light and shadows
};

class TileView : public Drawable {
public:
    void Resize(int width, int height);  // forgets all pictures and attachments
    int Width() const { return width; }
    int Height() const { return height; }

    void Set(TilePart part, Vector2i tile, const TilePicture& picture);
    void Clear(TilePart part, Vector2i tile) { Set(part, tile, {}); }
    void ClearBlock(Vector2i tile);  // the block with its effect, light, shadows and attachment
    // For small changes. Outside the world it returns a picture that is never drawn.
    TilePicture& At(TilePart part, Vector2i tile);
    bool Has(TilePart part, Vector2i tile) { return At(part, tile).sprite != nullptr; }
    bool HidesWhatLiesBehind(Vector2i tile) const;

    // A node at the tile's centre for what a picture can't show: characters, displayed items, numbers. Created on
    // demand, and destroyed with the block.
    Node* Attachment(Vector2i tile);
    Node* FindAttachment(Vector2i tile) const;  // null when there is none

    // Cracks of four stages, 0 to 3, over a tile's picture; -1 removes them. A cracked tile shows neither its effect
    // nor its light or foam, and its surface stands still.
    void SetCracks(TilePart part, Vector2i tile, int stage);
    bool IsCracked(TilePart part, Vector2i tile) const;
    // Draws the tile and its parts larger for a moment.
    void Swell(TilePart part, Vector2i tile, float scale, float seconds);

    // Whether the tile was in the last frame, or near enough to reach into it.
    bool IsSeen(Vector2i tile) const {
        return tile.x >= seenFrom.x && tile.y >= seenFrom.y && tile.x < seenTo.x && tile.y < seenTo.y;
    }

    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    struct Mark {  // which only few tiles have
        int stage = -1;
        float scale = 1, secondsLeft = 0;
    };
    int Index(Vector2i tile) const;               // -1 outside the world
    Mark MarkOf(TilePart part, int index) const;  // of the picture that the part belongs to
    void DrawPicture(DrawList& list, TilePart part, int index, Vector2 centre, const TilePicture& picture) const;

    int width = 0, height = 0;
    std::array<std::vector<TilePicture>, std::size_t(TilePart::Count)> parts;
    std::unordered_map<int, Ref<Node>> attachments;                                 // by tile index
    std::array<std::unordered_map<int, Mark>, std::size_t(TilePart::Count)> marks;  // by tile index
    TilePicture nowhere;
    Vector2i seenFrom, seenTo;
    float floatPhase = 0, lift = 0;  // of floating blocks
};
