#pragma once

class PlayerData;
class World;
struct LockData;

// The owner's own rights, full ones or minor ones: enough to begin and end the battles of a lock.
bool HasSomeAccess(const World& world, const LockData& lock, const PlayerData& player);
