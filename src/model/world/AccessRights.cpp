// Who may place and hit what. A small lock decides in its area, the world's lock everywhere else. Only its owner can
// change a lock.
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Locks.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/data/PetConfigData.h"
#include "model/items/Doors.h"
#include "model/items/Locks.h"
#include "model/player/PlayerData.h"
#include "model/world/LockAccess.h"
#include "model/world/World.h"

using namespace ConfigData;
using enum BlockType;

namespace {
bool Owns(const PlayerData& player, const LockData& lock) { return lock.playerWhoOwnsLockId == player.playerId; }
}  // namespace

bool World::DoesPlayerHaveRightToModifyMapPoint(Vector2i p, const PlayerData* player, LayerType layer,
                                                BlockType newBlockType, bool checkLimit) const {
    if (!player || player->playerId.empty()) return false;
    if (checkLimit && !DoesWorldHaveSpaceForBlocks(newBlockType)) return false;
    const auto ownsAllSmallLocks = [&] {
        return std::ranges::all_of(lockSmallDataHelper, [&](const auto& lock) { return Owns(*player, *lock); });
    };
    if (IsAdminEditing(*player)) return !IsBlockLock(newBlockType) || (!lockWorldDataHelper && ownsAllSmallLocks());
    if (IsBlockLockWorld(newBlockType) && !ownsAllSmallLocks()) return false;

    if (IsBlockRuleBot(newBlockType) && !MaySetRules(*this, *player)) return false;
    const bool touchesNoLock = !IsBlockLock(GetBlockType(p)) && !IsBlockLock(newBlockType);
    if (const auto lock = GetLockSmallWhichLockAreaContainsMapPoint(p)) {
        // The areas of small locks never overlap.
        if (Owns(*player, *lock))
            return IsBlockLockWorld(newBlockType) ? !lockWorldDataHelper : !IsBlockLockSmall(newBlockType);
        if (lock->isOpen) return layer != LayerType::Block || touchesNoLock;
        return lock->DoesPlayerHaveAccessToLock(player->playerId) && touchesNoLock;
    }
    const auto& lock = lockWorldDataHelper;
    if (!lock) return true;
    if (Owns(*player, *lock)) return !IsBlockLockWorld(newBlockType);
    if (lock->isOpen || (lock->blockType == LockWorldNoob && IsDecayed(*lock)))
        return layer != LayerType::Block || touchesNoLock;
    return HasAccess(*lock, *player) && touchesNoLock;
}

bool World::DoesWorldHaveSpaceForBlocks(BlockType type) const {
    const int most = GetBlockMaxCountInWorld(type);
    if (most > 0) return GetBlockCountInWorldFromAnyLayer(type) < most;
    return !PetConfigData::IsBlockPet(type) ||
           int(GetMapPointsOfBlockTypes(PetConfigData::petBlocks).size()) < PetConfigData::petsMaxCountInWorld;
}

bool World::CanSetBlockByClanRights(int playerClanID, BlockType type) const {
    return (type != ClanQuestBot && type != ClanTotem) || playerClanID == clanID;
}

// From outside a closed lock's area, players can't place portals, small locks or the entrance in it, and the reverse.
bool World::CanPlayerSetBlockByPlayerPointAndTargetPoint(Vector2i playerMapPoint, Vector2i target, BlockType type,
                                                         const PlayerData* player) const {
    if (ShouldPlayerSetBlockWhenPlayerIsStandingInLockedSmallLockArea(type)) return true;
    if (!player) return false;
    if (IsAdminEditing(*player)) return true;

    const auto isOpenTo = [&](const std::shared_ptr<ILockSmall>& lock) {
        return !lock || lock->isOpen || lock->DoesPlayerHaveAccessToLock(player->playerId);
    };
    const auto here = GetLockSmallWhichLockAreaContainsMapPoint(playerMapPoint);
    const auto there = GetLockSmallWhichLockAreaContainsMapPoint(target);
    const auto& world = lockWorldDataHelper;
    if (!isOpenTo(here) || !isOpenTo(there)) return false;
    if (world && !world->isOpen) {
        // Small locks let their members build in a world where they otherwise can't.
        if (!HasAccess(*world, *player) && !(here && there)) return false;
        if (!here && there && !there->DoesPlayerHaveAccessToLock(player->playerId)) return false;
    }
    if (type != EntrancePortalMover) return true;

    // Of several entrances the lowest in the last column counts.
    const std::vector<Vector2i>& portals = GetMapPointsOfBlockType(EntrancePortal);
    const auto last = std::ranges::max_element(portals, {}, [](Vector2i p) { return std::pair(p.x, -p.y); });
    const auto entrance = last == portals.end() ? nullptr : GetLockSmallWhichLockAreaContainsMapPoint(*last);
    return isOpenTo(entrance) && (entrance || !world || world->isOpen || HasAccess(*world, *player));
}

// --- Doors and pets ---

// All other doors are open or locked for everybody, and don't depend on rights.
bool World::DoesPlayerHaveRightToAccessDoor(Vector2i p, const PlayerData* player) const {
    if (!player) return false;
    if (PassesDoorsAsStaff(*player)) return true;
    const WorldItem item = GetWorldItemData(p);
    if (const auto* door = As<IDoorLevelVIP>(item))
        return door->CanPlayerPass(player->xpLevel, player->IsPlayerCurrentlyVIP());
    if (As<IDoorClan>(item)) return IDoorClan::CanPlayerPass(clanID, player->clanId);
    return item && (IsClanFactionDarkDoor(item->blockType) || IsClanFactionLightDoor(item->blockType)) &&
           CanFactionUseBlock(item->blockType, player->clanFaction);
}

bool World::PassesDoorsAsStaff(const PlayerData& player) {
    return (player.IsPlayerCurrentlyAdmin() && player.adminWantsToGoThroughDoors) ||
           (player.IsPlayerCurrentlyMod() && player.modWantsToGoThroughDoors);
}

bool World::DoesPlayerHaveRightToSetPet(const PlayerData* player) const {
    return player && lockWorldDataHelper && Owns(*player, *lockWorldDataHelper);
}
bool World::DoesPlayerHaveRightInteractPet(const PlayerData* player) const {
    return player && (IsAdminEditing(*player) || DoesPlayerHaveRightToSetPet(player));
}
