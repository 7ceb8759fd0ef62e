#include "model/world/WorldKeyTrade.h"

#include "model/config/Limits.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/text/TextManager.h"
#include "model/items/Locks.h"
#include "model/player/PlayerData.h"
#include "model/world/World.h"

namespace {
constexpr int level = ConfigData::worldLockTradeExperienceLevelLimit;
}

bool WorldKeyTrade::CanTakePart(const PlayerData& player) {
    return ConfigData::IsPlayerExperienceAndXPLevelHighEnough(player.experienceLevel, player.xpLevel, level, level);
}

std::string WorldKeyTrade::ReasonAgainst(const World& world, const PlayerData& owner) {
    if (world.lockWorldDataHelper && world.lockWorldDataHelper->isOpen) return Text("TRADE_LOCK_CANT_BE_OPEN");
    if (!CanTakePart(owner)) return Text("LEVEL_X_REQUIRED", {std::to_string(level)}) + ".";
    if (!world.AreCollectablesBlockedByColliderBlocks()) return Text("TRADE_FREE_COLLECTABLES");
    if (!world.AreGiftBoxesEmpty()) return Text("TRADE_WORLD_PRIZEBOXES");
    if (world.DoesWorldHaveSmallLocks()) return Text("TRADE_WORLD_OTHERLOCKS");
    if (world.DoesWorldContainUntradeableBlocks()) return Text("TRADE_WORLD_UNTRADEABLEBLOCKS");
    return world.DoesWorldLockHaveRights() ? Text("TRADE_WORLD_RIGHTS") : "";
}
