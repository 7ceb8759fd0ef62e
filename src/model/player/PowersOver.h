// What a world's owner, players with rights and staff can do to another player in the world. The client offers it, and
// the server checks it.
#pragma once
#include <cstdint>

class PlayerData;
struct ILockWorld;

struct PowersOver {
    bool canSummon = false;  // to their own position
    bool canRemove = false;  // from the world, for now or for good

    // The lock and the clan are those of the world. `other` is null if that player isn't there.
    PowersOver(const PlayerData& me, const PlayerData* other, const ILockWorld* lock, std::int32_t clanOfWorld);
};

// Moderators who pass through doors or have teleported can't take anything from the world.
bool IsOnDuty(const PlayerData& player);
