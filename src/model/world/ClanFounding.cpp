#include "model/world/ClanFounding.h"

#include "model/config/Limits.h"
#include "model/config/rules/PlayerRules.h"
#include "model/items/Locks.h"
#include "model/player/PlayerData.h"
#include "model/world/World.h"

FoundingObstacle ReasonAgainstFounding(const World& world, const PlayerData& player) {
    using enum FoundingObstacle;
    const ILockWorld* lock = world.lockWorldDataHelper.get();
    if (player.IsInClan()) return AlreadyInClan;
    if (lock && lock->playerWhoOwnsLockId != player.playerId) return OthersWorld;
    if (!lock || lock->blockType != BlockType::LockWorld) return NoWorldLock;
    return ConfigData::HasReachedLevel(player, ConfigData::clanLeaderXPLevelLimit) ? None : LevelTooLow;
}
