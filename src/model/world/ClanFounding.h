// Both sides ask before a clan is founded.
#pragma once
#include <cstdint>

class PlayerData;
class World;

enum class FoundingObstacle : std::uint8_t { None, AlreadyInClan, OthersWorld, NoWorldLock, LevelTooLow };

// A founder stands in a world of his own, whose plain world lock becomes the clan's. Its price stands in Economy.h.
FoundingObstacle ReasonAgainstFounding(const World& world, const PlayerData& player);
