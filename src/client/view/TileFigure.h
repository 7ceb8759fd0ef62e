// Blocks that are shown as a figure instead of a picture: characters, mannequins. A figure registers its kinds:
//     const TileFigure<Mannequin> ENTRY{BlockType::Mannequin};
// It gets a node of its own, which is destroyed with the block. A kind without a figure shows its plain picture.
#pragma once
#include <initializer_list>

#include "base/Entry.h"
#include "base/Vectors.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"
#include "model/world/BlockType.h"

class TileActor : public Component {
public:
    Vector2i mapPoint;               // set before Start
    virtual void RecordChanged() {}  // called after a change of the placed item's record
};

namespace TileFigures {
using Make = TileActor* (*)(Node& node);
void Register(std::initializer_list<BlockType> kinds, Make make);
bool IsFigure(BlockType kind);
void Show(Vector2i mapPoint, BlockType kind);
Node* Find(Vector2i mapPoint);  // null if there is no figure

template <class T>
T* At(Vector2i mapPoint) {
    Node* node = Find(mapPoint);
    return node ? node->GetComponent<T>() : nullptr;
}
}  // namespace TileFigures

template <class T>
struct TileFigure {
    template <class... Kinds>
    explicit TileFigure(Kinds... kinds) {
        TileFigures::Register({kinds...}, [](Node& node) -> TileActor* { return node.AddComponent<T>(); });
    }
};
