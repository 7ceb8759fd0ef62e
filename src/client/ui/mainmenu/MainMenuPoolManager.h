// Pieces that the main menu shows again and again. Whoever needs one takes it, places it, and gives it back; none is
// destroyed while the menu stands.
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
    void Return(Node* element);  // it becomes inactive; a second time changes nothing
    int Count() const { return int(free.size()); }

private:
    Node* MakeNew() const;
    Ref<Node> original;
    std::vector<Ref<Node>> free;
};

// Of the menu's scene. Each piece is drawn in the layout of its name.
namespace MainMenuPoolManager {
void MakePools(Node* home);  // where pieces wait; those of an earlier menu have gone with it
Node* Get(MainMenuPiece piece);
void Return(MainMenuPiece piece, Node* element);
}  // namespace MainMenuPoolManager
