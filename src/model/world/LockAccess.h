#pragma once

class PlayerData;
class World;
struct LockData;

// Whether the player is the lock's owner or has full or minor rights: enough to start and end its battles.
bool HasSomeAccess(const World& world, const LockData& lock, const PlayerData& player);

// Rules hold in the whole world, so the right to build on one plot isn't enough to put up a rule robot or to set it.
bool MaySetRules(const World& world, const PlayerData& player);
