// Where wires may begin and end. Rights are checked elsewhere.
#pragma once
#include <optional>

#include "base/Vectors.h"

class World;
enum class NotificationType : std::int32_t;

namespace WiringRules {
bool CanSend(const World& world, Vector2i tile);                      // one more wire may leave it
bool CanReceive(const World& world, Vector2i tile, Vector2i source);  // one more may arrive, and this one is new
bool Feeds(const World& world, Vector2i source, Vector2i tile);       // there is a wire
// Whether a tap there can do something, for the frame around the tile.
bool CanTap(const World& world, Vector2i tile, const std::optional<Vector2i>& start);

struct Refusal {
    std::optional<NotificationType> notice;  // nothing if the tile takes no wires
    Vector2i tile;
};
// Why no wire can go from one to the other; nothing if it can.
std::optional<Refusal> WhyNot(const World& world, Vector2i from, Vector2i to);
}  // namespace WiringRules
