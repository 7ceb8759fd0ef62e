#include "model/items/Locks.h"

#include "model/player/PlayerIdName.h"

bool LockData::IsOwnerOrListed(const std::string& playerId, const std::vector<std::string>& entries) const {
    if (playerId.empty()) return false;
    if (playerWhoOwnsLockId == playerId) return true;
    return std::any_of(entries.begin(), entries.end(), [&](const std::string& entry) {
        return PlayerIdNameHelper::GetPlayerIdFromCombined(entry) == playerId;
    });
}

bool ILockWorld::DoesPlayerHaveAccessToLock(const std::string& playerId, bool isPlayersClanWorld,
                                            ClanMemberRank rank) const {
    if (blockType == BlockType::LockClan) {
        if (!isPlayersClanWorld) return false;
        if (rank == ClanMemberRank::CoLeader || rank == ClanMemberRank::Leader) return true;
    }
    return IsOwnerOrListed(playerId, playersWhoHaveAccessToLock);
}

bool ILockWorld::DoesPlayerHaveMinorAccessToLock(const std::string& playerId, bool isPlayersClanWorld,
                                                 ClanMemberRank rank) const {
    if (blockType == BlockType::LockClan) {
        if (!isPlayersClanWorld) return false;
        if (rank >= ClanMemberRank::Elder && rank <= ClanMemberRank::Leader) return true;
    }
    return IsOwnerOrListed(playerId, playersWhoHaveMinorAccessToLock);
}

void ILockWorld::Fields(BSONFields& fields) {
    fields("playerWhoOwnsLockId", playerWhoOwnsLockId)("playerWhoOwnsLockName", playerWhoOwnsLockName);
    fields("playersWhoHaveAccessToLock", playersWhoHaveAccessToLock);
    fields("playersWhoHaveMinorAccessToLock", playersWhoHaveMinorAccessToLock);
    fields("isOpen", isOpen)("punchingAllowed", punchingAllowed);
    fields("creationTime", creationTime)("lastActivatedTime", lastActivatedTime)("isBattleOn", isBattleOn);
}

void ILockSmall::Fields(BSONFields& fields) {
    fields("playerWhoOwnsLockId", playerWhoOwnsLockId)("playerWhoOwnsLockName", playerWhoOwnsLockName);
    fields("playersWhoHaveAccessToLock", playersWhoHaveAccessToLock);
    fields("playersWhoHaveMinorAccessToLock", playersWhoHaveMinorAccessToLock);
    fields("isOpen", isOpen)("ignoreEmptyArea", ignoreEmptyArea)("lockMapPoints", lockMapPoints);
    fields("creationTime", creationTime)("lastActivatedTime", lastActivatedTime)("isBattleOn", isBattleOn);
}
