#include "model/world/WorldTrade.h"

#include "model/config/Limits.h"
#include "model/config/rules/PlayerRules.h"
#include "model/items/Locks.h"
#include "model/world/World.h"

bool IsOldEnoughForWorldTrade(const PlayerData& player) {
    return ConfigData::HasReachedLevel(player, ConfigData::worldLockTradeExperienceLevelLimit);
}

const char* ReasonAgainstWorldTrade(const World& world, const PlayerData& owner) {
    if (world.lockWorldDataHelper && world.lockWorldDataHelper->isOpen) return "TRADE_LOCK_CANT_BE_OPEN";
    if (!IsOldEnoughForWorldTrade(owner)) return "LEVEL_X_REQUIRED";
    if (!world.AreCollectablesBlockedByColliderBlocks()) return "TRADE_FREE_COLLECTABLES";
    if (!world.AreGiftBoxesEmpty()) return "TRADE_WORLD_PRIZEBOXES";
    if (world.DoesWorldHaveSmallLocks()) return "TRADE_WORLD_OTHERLOCKS";
    if (world.DoesWorldContainUntradeableBlocks()) return "TRADE_WORLD_UNTRADEABLEBLOCKS";
    return world.DoesWorldLockHaveRights() ? "TRADE_WORLD_RIGHTS" : nullptr;
}
