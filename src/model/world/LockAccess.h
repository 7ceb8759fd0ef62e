#pragma once

class PlayerData;
class World;
struct LockData;

// Whether the player is the lock's owner or has full or minor rights: enough to start and end its battles.
bool HasSomeAccess(const World& world, const LockData& lock, const PlayerData& player);
