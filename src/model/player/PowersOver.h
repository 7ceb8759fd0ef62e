// What the owner of a world, those who share their rights, and staff may do with another player in it. The client
// offers it, the server checks it.
#pragma once
#include <cstdint>

class PlayerData;
struct ILockWorld;

struct PowersOver {
    bool canSummon = false;  // to one's own place
    bool canRemove = false;  // out of the world, also for good

    // The lock and the clan are those of the world. No record: the other isn't there.
    PowersOver(const PlayerData& me, const PlayerData* other, const ILockWorld* lock, std::int32_t clanOfWorld);
};

// Moderators who go through doors, or anywhere at once, take nothing from that world.
bool IsOnDuty(const PlayerData& player);
