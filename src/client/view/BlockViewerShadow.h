// A tool for artists, in a scene of its own (brindle --blocks): a block and a tree as the world draws them, with their
// effects, lights and shadows. Each piece can be moved by whole pixels, to read off the offset for a table. Nothing is
// saved.
#pragma once
#include <array>
#include <vector>

#include "base/Vectors.h"
#include "engine/scene/Component.h"
#include "model/world/BlockType.h"

class Form;
class SpriteRenderer;
struct PlacedSprite;

class BlockViewerShadow : public Component {
public:
    static constexpr const char* sceneName = "BlockViewerShadow";
    static constexpr float pixelSize = 100;                        // pixels in a scene unit
    static constexpr Vector2 blockSpriteCorrection{0.16f, 0.16f};  // from a tile's corner to its middle

    // Shadows are in the order of ShadowPiece.
    enum Part {
        Block,
        Effect,
        Light,
        BlockShadow,
        TreeTop = BlockShadow + 4,
        TreeBottom,
        TreeShadow,
        Count = TreeShadow + 4
    };
    struct Piece {
        Ref<SpriteRenderer> renderer;
        int x = 0, y = 0;  // its offset in pixels
    };
    std::array<Piece, Count> pieces;

    // What the form changes.
    struct Selection {
        int block = 0, number = 0;  // its index in blockTypes, and its type's number
        int direction = 0, frame = 0;
        bool useAnotherState = false;
        int tree = 0, step = 0;
        bool operator==(const Selection&) const = default;
    } selection;
    std::vector<BlockType> blockTypes;

    void TakeChanges();
    void Step(int by);  // to the next block or the previous one, wrapping around
    static int GetPixelInt(float offset);

    void Start() override;

private:
    void MakePieces();
    void FillForm();
    void SelectBlock(int index);
    void UpdateBlock();
    void UpdateTree();
    void Show(int part, const PlacedSprite& picture);
    void Place(int part);
    Selection shown;
    std::vector<int> trees;  // by their numbers
    Ref<Form> form;
};
