// Pieces that the main menu shows again and again. Pages take one when they need it, and return it later; none is
// destroyed while the menu exists.
#pragma once
#include <vector>

#include "engine/scene/Node.h"

enum class MainMenuPiece : std::uint8_t {
    RingPart,
    ButtonSmallPlanet,
    ButtonMediumPlanet,
    ButtonLargePlanet,
    ButtonRandomPlanet,
    ButtonNewsItem1x3,
    ButtonNewsItem2x3,
    ButtonNewsItem3x3,
};

// Copies of one node. It grows as needed.
class SceneObjectPool {
public:
    SceneObjectPool(Node* original, int initialSize);
    Node* Get();
    void Return(Node* element);  // deactivates it; returning it twice does no harm
    int Count() const { return int(free.size()); }

private:
    Node* MakeNew() const;
    Ref<Node> original;
    std::vector<Ref<Node>> free;
};

// The pools of the menu's scene. The layout of each piece has its name.
namespace MainMenuPoolManager {
void MakePools(Node* home);  // the parent of unused pieces; those of an earlier menu have ended with it
Node* Get(MainMenuPiece piece);
void Return(MainMenuPiece piece, Node* element);
}  // namespace MainMenuPoolManager
