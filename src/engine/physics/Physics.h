// Obstacles and contacts. The colliders of tiles are kept in one grid, without a node for each. Whatever moves has a
// Body. Nothing is pushed automatically: moving objects look ahead with rays, and place themselves; their bodies only
// report what they touch.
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

// A tile's collider. Changes take effect with the next ray. It may reach at most one tile beyond its own.
struct TileCollider {
    enum class Shape : std::uint8_t {
        None,
        Box,
        Line,  // horizontal, without height: it carries objects whose mask includes its layer, and lets others pass
        Circle
    };
    Shape shape = Shape::None;
    std::uint8_t layer = 0;
    bool isTrigger = false;  // stops nothing, but bodies notice it
    bool enabled = true;
    Vector2 offset;              // of its centre from the tile's
    Vector2 size{0.32f, 0.32f};  // x is a line's length, or a circle's diameter
};

namespace Physics {
inline constexpr float tileSize = 0.32f;  // tile (x, y) is centred on (0.32 x, 0.32 y)

void Resize(int width, int height);  // of the grid, which becomes empty
TileCollider& Tile(Vector2i tile);   // outside the grid: one that nothing ever touches
// Four walls around an area, until the next Resize: rays that begin inside end at them.
void SetWalls(const Rect& inside, int layer);

// The distance to the nearest solid tile on one of the mask's layers, up to slightly (1e-4) beyond `distance`;
// `direction` must have length 1. Triggers are ignored, and so are tiles in which the ray starts.
std::optional<float> RayCast(Vector2 origin, Vector2 direction, float distance, std::uint32_t layerMask);

void IgnoreLayers(int layer, int other, bool ignore = true);  // bodies and tiles on these don't notice each other
void ReportContacts();                                        // called by the engine after each fixed step
void Clear();                                                 // tiles and ignored layers, between tests
}  // namespace Physics

class Body;
struct Contact {
    Body* other = nullptr;  // null if it is a tile:
    Vector2i tile;
    int layer = 0;
};

// A moving object that can touch others: a box or a circle around its node.
class Body : public Component {
public:
    bool isCircle = false, isTrigger = false;
    Vector2 offset, size{0.32f, 0.32f};  // x is a circle's diameter
    // Called once when another body or a tile begins to touch this one; one of the two must be a trigger.
    Signal<const Contact&> touched;

    Rect Bounds() const;                                    // in the scene
    void IgnoreTile(Vector2i tile) { ignoredTile = tile; }  // the one from which it starts

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class ContactReport;
    Vector2i ignoredTile{-1000, -1000};
    std::vector<const Body*> touchedBodies;
    std::vector<Vector2i> touchedTiles;
};
