// The wiring tool. While it is equipped, the player sees the wires between levers, gates and machines, where they have
// rights to build. With the tool selected, a first tap chooses where a wire begins, a second one where it ends. Every
// frame draws the world's own records, without a copy.
#pragma once
#include <optional>

#include "engine/draw/Drawable.h"

class ParticleSystem;
class WiringItem;
class World;

class WiringWireController : public Drawable {
public:
    void Tap(Vector2i tile);
    // Where the wire that the player draws begins.
    const std::optional<Vector2i>& Start() const { return start; }

    void Awake() override;
    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    void Begin(Vector2i tile);
    void End(Vector2i tile);
    void Connect(Vector2i to);
    void Disconnect(Vector2i from);

    void DrawTile(DrawList& list, const World& world, Vector2i tile, bool isToolInHand) const;
    void DrawWires(DrawList& list, const World& world, Vector2i from, const WiringItem& item) const;

    std::optional<Vector2i> start;
    bool hasWireInHand = false;  // otherwise the start can only lose wires
    Ref<ParticleSystem> sparks;  // of a wire that was cut
};
