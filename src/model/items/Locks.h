// Locks: who owns a world or an area, and who else may build there.
#pragma once
#include "model/items/WorldItemBase.h"
#include "model/player/PlayerEnums.h"

struct LockData : WorldItemBase {
    std::string playerWhoOwnsLockId, playerWhoOwnsLockName;
    // Entries are an id and a name, "id;NAME"; only the id counts.
    std::vector<std::string> playersWhoHaveAccessToLock, playersWhoHaveMinorAccessToLock;
    bool isOpen = false;  // to everybody; SetIsOpen also sets how the lock looks
    DateTime creationTime, lastActivatedTime;
    bool isBattleOn = false;

    void SetIsOpen(bool open) {
        isOpen = open;
        isAnimationOn = !open;
    }

protected:
    bool IsOwnerOrListed(const std::string& playerId, const std::vector<std::string>& entries) const;
};

struct ILockWorld : LockData {
    bool punchingAllowed = false;

    // With a clan's lock, the player's clan and rank matter, too.
    bool DoesPlayerHaveAccessToLock(const std::string& playerId, bool isPlayersClanWorld, ClanMemberRank rank) const;
    bool DoesPlayerHaveMinorAccessToLock(const std::string& playerId, bool isPlayersClanWorld,
                                         ClanMemberRank rank) const;

protected:
    void Fields(BSONFields& fields) override;
};

struct ILockSmall : LockData {
    bool ignoreEmptyArea = false;         // protects only tiles that hold something, but up to a greater distance
    std::vector<Vector2i> lockMapPoints;  // the tiles that it protects

    bool DoesPlayerHaveAccessToLock(const std::string& playerId) const {
        return IsOwnerOrListed(playerId, playersWhoHaveAccessToLock);
    }
    bool DoesPlayerHaveMinorAccessToLock(const std::string& playerId) const {
        return IsOwnerOrListed(playerId, playersWhoHaveMinorAccessToLock);
    }

protected:
    void Fields(BSONFields& fields) override;
};
