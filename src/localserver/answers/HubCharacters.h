#pragma once
#include <optional>
#include <vector>

#include "base/Vectors.h"

class World;

// The hub's characters and machines.
namespace HubResidents {
bool PutUpMissing(World& world);  // whether somebody was
std::vector<Vector2i> PlacesIn(const World& world);
}  // namespace HubResidents

// Where one can stand in that column, as near to the entrance's height as possible.
std::optional<Vector2i> GroundAt(const World& world, int x);
