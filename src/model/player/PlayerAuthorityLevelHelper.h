// What an ordinary player can do under a lock. The rights of staff are checked elsewhere.
#pragma once
#include "model/items/Locks.h"

namespace PlayerAuthorityLevelHelper {
inline PlayerAuthorityLevel GetAuthorityLevelForNormalPlayer(const std::string& playerId, bool isPlayersClanWorld,
                                                             ClanMemberRank rank, const ILockWorld* lock) {
    using enum PlayerAuthorityLevel;
    if (!lock) return Basic;
    if (lock->playerWhoOwnsLockId == playerId) return WorldOwner;
    if (lock->DoesPlayerHaveAccessToLock(playerId, isPlayersClanWorld, rank)) return WorldRights;
    return lock->DoesPlayerHaveMinorAccessToLock(playerId, isPlayersClanWorld, rank) ? WorldMinorRights : Basic;
}

inline PlayerAuthorityLevel GetAuthorityLevelForNormalPlayer(const std::string& playerId, const ILockSmall* lock) {
    using enum PlayerAuthorityLevel;
    if (!lock) return Basic;
    if (lock->playerWhoOwnsLockId == playerId) return WorldOwner;
    if (lock->DoesPlayerHaveAccessToLock(playerId)) return WorldRights;
    return lock->DoesPlayerHaveMinorAccessToLock(playerId) ? WorldMinorRights : Basic;
}
}  // namespace PlayerAuthorityLevelHelper
