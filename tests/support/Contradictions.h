// What can't be true at the same time, in whatever room it went wrong: clothes that are worn and not held, a thing
// without its record, half a wire. One line each; none when all makes sense.
#pragma once
#include <set>
#include <string>

class PlayerData;
class World;

std::set<std::string> ContradictionsIn(const PlayerData& player);
std::set<std::string> ContradictionsIn(const World& world);
