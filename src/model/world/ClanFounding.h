// Client and server check this before a clan is founded.
#pragma once
#include <cstdint>

class PlayerData;
class World;

enum class FoundingObstacle : std::uint8_t { None, AlreadyInClan, OthersWorld, NoWorldLock, LevelTooLow };

// The founder must be in a world of their own, whose plain world lock becomes the clan's. The price is in Economy.h.
FoundingObstacle ReasonAgainstFounding(const World& world, const PlayerData& player);
