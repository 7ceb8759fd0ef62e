// Who owns the land: one lock for the whole world, and small ones for areas around themselves.
#include "model/config/rules/Locks.h"

#include "model/config/Process.h"
#include "model/config/rules/PlayerRules.h"
#include "model/items/Locks.h"
#include "model/player/PlayerData.h"
#include "model/transport/BrindleTime.h"
#include "model/world/LockAccess.h"
#include "model/world/MapPoints.h"
#include "model/world/World.h"

std::shared_ptr<ILockSmall> World::GetLockSmallWhichLockAreaContainsMapPoint(Vector2i p) const {
    for (const auto& lock : lockSmallDataHelper)
        if (Contains(lock->lockMapPoints, p)) return lock;
    return nullptr;
}

bool World::DoesWorldLockHaveRights() const {
    const auto& lock = lockWorldDataHelper;
    return lock && (!lock->playersWhoHaveAccessToLock.empty() || !lock->playersWhoHaveMinorAccessToLock.empty());
}

// Grows from the lock's tile to its neighbours, step by step. A plain area is a square of free land; one that ignores
// empty tiles follows whatever is built, in any shape.
std::vector<Vector2i> World::GetNewLockMapPoints(BlockType type, Vector2i p, bool ignoreEmptyArea) const {
    const auto largest = std::size_t(ConfigData::GetLockMaxArea(type));
    const int reach = ConfigData::GetLockRowAndColsAmount(type) / 2;
    std::vector<Vector2i> taken;  // by others, as far as this one may grow
    for (const auto& lock : lockSmallDataHelper)
        std::ranges::copy_if(lock->lockMapPoints, std::back_inserter(taken), [&](Vector2i place) {
            return IsMapPointNearEnough(place, p, ignoreEmptyArea ? int(largest) : reach);
        });
    const auto isFree = [&](Vector2i place) {
        if (!IsBlockBackgroundMapPointInSuitableArea(place) || Contains(taken, place)) return false;
        if (!ignoreEmptyArea) return IsMapPointNearEnough(place, p, reach);
        return GetBlockType(place) != BlockType::None || GetBlockBackgroundType(place) != BlockType::None ||
               GetBlockWaterType(place) != BlockType::None;
    };
    std::vector<Vector2i> area{p};
    for (std::size_t i = 0; i < area.size() && area.size() < largest; i++)
        for (const Vector2i step : {Vector2i(0, -1), Vector2i(-1, 0), Vector2i(0, 1), Vector2i(1, 0)}) {
            const Vector2i next = area[i] + step;
            if (isFree(next) && !Contains(area, next)) area.push_back(next);
        }
    area.resize(std::min(area.size(), largest));
    return area;
}

bool World::CanPlayerChangeBackgroundLockCheck(Vector2i playerMapPoint, const PlayerData& player) const {
    if (ConfigData::IsAdminEditing(player)) return true;
    const auto small = GetLockSmallWhichLockAreaContainsMapPoint(playerMapPoint);
    if (small && !small->isOpen && !small->DoesPlayerHaveAccessToLock(player.playerId)) return false;
    return !lockWorldDataHelper || lockWorldDataHelper->isOpen || HasAccess(*lockWorldDataHelper, player);
}

bool World::IsLockDecayedWhenPlayerHitsIt(const WorldItem& item, const std::string& playerId) const {
    const auto* lock = As<LockData>(item);
    return lock && lock->playerWhoOwnsLockId != playerId && IsDecayed(*lock);
}

bool HasSomeAccess(const World& world, const LockData& lock, const PlayerData& player) {
    if (const auto* ofArea = dynamic_cast<const ILockSmall*>(&lock))
        return ofArea->DoesPlayerHaveAccessToLock(player.playerId) ||
               ofArea->DoesPlayerHaveMinorAccessToLock(player.playerId);
    const auto* ofWorld = dynamic_cast<const ILockWorld*>(&lock);
    const bool isClansWorld = player.clanId == world.clanID;
    return ofWorld && (ofWorld->DoesPlayerHaveAccessToLock(player.playerId, isClansWorld, player.clanMemberRank) ||
                       ofWorld->DoesPlayerHaveMinorAccessToLock(player.playerId, isClansWorld, player.clanMemberRank));
}

bool MaySetRules(const World& world, const PlayerData& player) {
    const auto& lock = world.lockWorldDataHelper;
    return !lock || lock->isOpen || HasSomeAccess(world, *lock, player);
}

bool World::HasAccess(const ILockWorld& lock, const PlayerData& player) const {
    return lock.DoesPlayerHaveAccessToLock(player.playerId, clanID == player.clanId, player.clanMemberRank);
}
bool World::HasMinorAccess(const ILockWorld& lock, const PlayerData& player) const {
    return lock.DoesPlayerHaveMinorAccessToLock(player.playerId, clanID == player.clanId, player.clanMemberRank);
}
bool World::IsDecayed(const LockData& lock) {
    return ConfigData::IsLockDecayed(lock.playerWhoOwnsLockId, lock.blockType, lock.lastActivatedTime,
                                     BrindleTime::Get());
}

// --- Whose land it is. Here the world's lock has priority, even in the areas of small ones. ---

std::shared_ptr<LockData> World::GetLockOfLand(Vector2i p) const {
    if (lockWorldDataHelper) return lockWorldDataHelper;
    return GetLockSmallWhichLockAreaContainsMapPoint(p);
}

std::string World::GetOwnerOfTheMapPoint(Vector2i p) const {
    const auto lock = GetLockOfLand(p);
    if (!lock) return "";
    return lock->playerWhoOwnsLockId == ConfigData::lockMasterUserOwnerID ? std::string(ConfigData::masterUserName)
                                                                          : lock->playerWhoOwnsLockName;
}
std::string World::GetOwnerOfTheMapPointPlayerID(Vector2i p) const {
    const auto lock = GetLockOfLand(p);
    return lock ? lock->playerWhoOwnsLockId : "";
}
std::vector<std::string> World::GetMapPointAccessToLock(Vector2i p) const {
    const auto lock = GetLockOfLand(p);
    return lock ? lock->playersWhoHaveAccessToLock : std::vector<std::string>();
}
