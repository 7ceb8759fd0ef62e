// States that no player or world should ever be in, whatever caused them: clothes worn but not owned, a block without
// its record, half a wire. One line for each, none if everything is consistent.
#pragma once
#include <set>
#include <string>

class PlayerData;
class World;

std::set<std::string> ContradictionsIn(const PlayerData& player);
std::set<std::string> ContradictionsIn(const World& world);
