#pragma once
#include <optional>
#include <vector>

#include "base/Vectors.h"

class World;

// The hub's characters and machines.
namespace HubResidents {
bool PutUpMissing(World& world);  // true if any were missing
std::vector<Vector2i> PlacesIn(const World& world);
}  // namespace HubResidents

// A place to stand in that column, as near to the entrance's height as possible.
std::optional<Vector2i> GroundAt(const World& world, int x);
