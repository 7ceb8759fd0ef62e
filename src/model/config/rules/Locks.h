// A lock gives its owner a whole world, or the ground around it.
#pragma once
#include <string_view>

#include "base/Time.h"
#include "model/config/rules/BlockSets.h"

enum class ClanFaction : std::int32_t;

namespace ConfigData {
#include "model/config/rules/Locks.def"

bool IsBlockLock(BlockType type);

// The side of the square that a small lock protects, and its tiles; 0 for everything else.
std::int32_t GetLockRowAndColsAmount(BlockType type);
std::int32_t GetLockMaxArea(BlockType type);

// How long a lock stays valid while its owner is away.
TimeSpan GetLockDecayDays(BlockType type);
bool IsLockDecayed(std::string_view ownerID, BlockType type, DateTime lastActivatedTime, DateTime currentTime);

bool CanFactionUseBlock(BlockType type, ClanFaction faction);
bool AreEnemies(ClanFaction a, ClanFaction b);  // players without a faction have no enemies
}  // namespace ConfigData
