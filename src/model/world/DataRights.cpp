// Who may change the settings and the contents of placed items.
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Locks.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/PlayerRules.h"
#include "model/items/Locks.h"
#include "model/player/PlayerData.h"
#include "model/world/LockAccess.h"
#include "model/world/World.h"

using namespace ConfigData;
using enum BlockType;

namespace {
// Minor rights are for doors, signs and the like, not for items that hold anything valuable.
bool IsClosedToMinorRights(BlockType type) {
    constexpr BlockSet machines{MagicCauldron, FAMFoodMachine, FAMEvolverator, RecyclerBasic,
                                Mannequin,     ColorOMat,      GuestBook,      GuestBookAnniversary};
    return IsBlockLock(type) || IsBlockStorage(type) || IsBlockDonationBox(type) || IsDisplayBlock(type) ||
           machines.Contains(type) || WiringConfigData::IsWiringLogicGate(type);
}
}  // namespace

bool World::DoesPlayerHaveRightToModifyItemData(Vector2i p, const PlayerData* player, bool doNotCareShouldSkip) const {
    const BlockType type = GetBlockType(p);
    if (type == EntrancePortal) return false;
    if (!doNotCareShouldSkip && ShouldSkipDoesPlayerHaveRightToModifyItemData(type)) return true;
    if (!player) return false;
    if (IsAdminEditing(*player)) return true;
    // The hub has no owner: without this, the first visitor with a wrench could send all others elsewhere.
    if (type == SignLocalized && worldType == WorldType::VantoraStation) return player->IsPlayerCurrentlyAdmin();

    if (IsBlockRuleBot(type) && !MaySetRules(*this, *player)) return false;
    if (const auto lock = GetLockSmallWhichLockAreaContainsMapPoint(p)) {
        if (lock->playerWhoOwnsLockId == player->playerId) return true;
        if (lock->isOpen || lock->DoesPlayerHaveAccessToLock(player->playerId)) return !IsBlockLock(type);
        return DoesPlayerHaveRightToModifyItemDataByMinorRightsLockSmall(*lock, p, *player);
    }
    const auto& lock = lockWorldDataHelper;
    if (!lock || lock->playerWhoOwnsLockId == player->playerId) return true;
    if (lock->isOpen || HasAccess(*lock, *player)) return !IsBlockLock(type);
    return DoesPlayerHaveRightToModifyItemDataByMinorRightsLockWorld(p, *player);
}

bool World::DoesPlayerHaveRightToModifyItemDataByMinorRightsLockSmall(const ILockSmall& lock, Vector2i p,
                                                                      const PlayerData& player) const {
    return lock.DoesPlayerHaveMinorAccessToLock(player.playerId) && !IsClosedToMinorRights(GetBlockTypeForWiring(p));
}
bool World::DoesPlayerHaveRightToModifyItemDataByMinorRightsLockWorld(Vector2i p, const PlayerData& player) const {
    return lockWorldDataHelper && HasMinorAccess(*lockWorldDataHelper, player) &&
           !IsClosedToMinorRights(GetBlockTypeForWiring(p));
}

// Players who manage a guest book or a donation box can't write in it or give to it; everybody else can.
bool World::CanPlayerEditGuestBookEntry(const PlayerData* player, Vector2i p) const {
    return player && IsMapPointInWorld(p) && DoesPlayerHaveRightToModifyItemData(p, player);
}
bool World::CanPlayerAddGuestBookEntry(const PlayerData* player, Vector2i p) const {
    return !CanPlayerEditGuestBookEntry(player, p);
}
bool World::CanPlayerTakeDonationBoxItems(const PlayerData* player, Vector2i p) const {
    return CanPlayerEditGuestBookEntry(player, p);
}
bool World::CanPlayerAddDonationBoxItems(const PlayerData* player, Vector2i p) const {
    return !CanPlayerTakeDonationBoxItems(player, p);
}

// --- Tools ---

bool World::DoesMapPointSupportTool(Vector2i p, PlayerTool tool) const {
    return tool != PlayerTool::WiringTool && GetWorldItemData(p) && GetToolUsableForBlock(GetBlockType(p)) == tool;
}
bool World::DoesWiringMapPointSupportTool(Vector2i p, PlayerTool tool) const {
    if (tool == PlayerTool::WiringTool) return WiringConfigData::IsWiringItemBase(GetBlockTypeForWiring(p));
    return GetToolUsableForBlock(GetBlockWiringType(p)) == tool;
}
