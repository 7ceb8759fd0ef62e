// What stands in the way. Tiles keep their colliders in one grid, which rays walk; there is no node for each. What
// moves carries a Body. Nothing is pushed by itself: movers ask with rays and place themselves; bodies are told whom
// they touch.
//
//     Physics::Tile({3, 4}) = {.shape = TileCollider::Shape::Box, .layer = Layers::Block};
//     if (auto hit = Physics::RayCast(feet, {0, -1}, 0.1f, 1u << Layers::Block)) ...
#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "base/Signal.h"
#include "base/Vectors.h"
#include "engine/scene/Component.h"

// A tile's obstacle. Changes count from the next ray on. It may reach at most one tile beyond its own.
struct TileCollider {
    enum class Shape : std::uint8_t {
        None,
        Box,
        Line,  // level, without height: one stands on it, and comes through where a mask leaves its layer out
        Circle
    };
    Shape shape = Shape::None;
    std::uint8_t layer = 0;
    bool isTrigger = false;  // stops nothing, but bodies feel it
    bool enabled = true;
    Vector2 offset;              // of its middle from the tile's
    Vector2 size{0.32f, 0.32f};  // a line's length and a circle's diameter stand in x
};

namespace Physics {
inline constexpr float tileSize = 0.32f;  // tile (x, y) is centred on (0.32 x, 0.32 y)

void Resize(int width, int height);  // of the grid, which is empty then
TileCollider& Tile(Vector2i tile);   // outside the grid: one that nothing ever meets
// Four walls around an area, until the next Resize: rays that begin inside end at them.
void SetWalls(const Rect& inside, int layer);

// How far the nearest solid tile on one of the mask's layers is, up to a hair (1e-4) beyond `distance`; `direction` has
// length 1. One in which the ray starts is not reported, and neither are triggers.
std::optional<float> RayCast(Vector2 origin, Vector2 direction, float distance, std::uint32_t layerMask);

void IgnoreLayers(int layer, int other, bool ignore = true);  // what lies on the two doesn't feel each other
void ReportContacts();                                        // the frame's own call, after each fixed step
void Clear();                                                 // tiles and ignored layers, between tests
}  // namespace Physics

class Body;
struct Contact {
    Body* other = nullptr;  // or a tile:
    Vector2i tile;
    int layer = 0;
};

// Something that moves and touches: a box or a circle around its node.
class Body : public Component {
public:
    bool isCircle = false, isTrigger = false;
    Vector2 offset, size{0.32f, 0.32f};  // a circle's diameter stands in x
    // Called once when another body or a tile begins to touch this one; one of the two must be a trigger.
    Signal<const Contact&> touched;

    Rect Bounds() const;                                    // in the scene
    void IgnoreTile(Vector2i tile) { ignoredTile = tile; }  // the one that it starts from

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class ContactReport;
    Vector2i ignoredTile{-1000, -1000};
    std::vector<const Body*> touchedBodies;
    std::vector<Vector2i> touchedTiles;
};
