#include "model/config/rules/Locks.h"

#include "model/config/Process.h"
#include "model/config/Times.h"
#include "model/config/rules/Pick.h"
#include "model/player/PlayerEnums.h"

using enum BlockType;

bool ConfigData::IsBlockLock(BlockType type) { return IsBlockLockWorld(type) || IsBlockLockSmall(type); }

std::int32_t ConfigData::GetLockRowAndColsAmount(BlockType type) {
    return Pick(type, {{LockSmall, 3}, {LockMedium, 7}, {LockLarge, 11}, {LockBattle, 21}, {LockBattleFaction, 21}}, 0);
}

std::int32_t ConfigData::GetLockMaxArea(BlockType type) {
    const std::int32_t side = GetLockRowAndColsAmount(type);
    return side * side;
}

TimeSpan ConfigData::GetLockDecayDays(BlockType type) {
    if (type == LockClan) return lockClanDecayTime;
    if (type == LockWorldNoob) return lockWorldNoobDecayTime;
    if (IsBlockLockSmall(type)) return lockSmallDecayTime;
    return IsBlockLockWorld(type) ? lockWorldDecayTime : lockDefaultDecayTime;
}

bool ConfigData::IsLockDecayed(std::string_view ownerID, BlockType type, DateTime lastActivatedTime,
                               DateTime currentTime) {
    return ownerID != lockMasterUserOwnerID && currentTime - lastActivatedTime > GetLockDecayDays(type);
}

bool ConfigData::CanFactionUseBlock(BlockType type, ClanFaction faction) {
    if (IsOneOf(type, {CheckPointFactionDark, PortalFactionDark, DoorFactionDark})) return faction == ClanFaction::Dark;
    if (IsOneOf(type, {CheckPointFactionLight, PortalFactionLight, DoorFactionLight}))
        return faction == ClanFaction::Light;
    return !IsBlockFactionLock(type) || faction != ClanFaction::None;
}
bool ConfigData::AreEnemies(ClanFaction a, ClanFaction b) {
    return a != b && a != ClanFaction::None && b != ClanFaction::None;
}
