// When a world may get a new owner.
#pragma once
#include <string>

class PlayerData;
class World;

namespace WorldKeyTrade {
bool CanTakePart(const PlayerData& player);                              // newcomers can't
std::string ReasonAgainst(const World& world, const PlayerData& owner);  // a sentence; empty when there is none
}  // namespace WorldKeyTrade
