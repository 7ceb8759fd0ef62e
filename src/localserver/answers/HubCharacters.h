#pragma once
#include <optional>

#include "base/Vectors.h"

class World;

void PutUpHubCharacters(World& world);
void PutUpHubMachines(World& world);
// Where one can stand in that column, as near to the entrance's height as possible.
std::optional<Vector2i> GroundAt(const World& world, int x);
