#include "model/items/Doors.h"

#include "model/config/Limits.h"

using ConfigData::experienceMaxLevel;

bool IDoorLevelVIP::SetMinLevel(int level) {
    if (level < 0 || level > experienceMaxLevel || minLevel < 0 || (maxLevel >= 1 && maxLevel < level)) return false;
    minLevel = level;
    return true;
}

bool IDoorLevelVIP::SetMaxLevel(int level) {
    if (level < 0 || level > experienceMaxLevel || maxLevel < 0 || (minLevel >= 1 && level < minLevel)) return false;
    maxLevel = level;
    return true;
}

bool IDoorLevelVIP::CanPlayerPass(int playerLevel, bool isPlayerVIP) const {
    if (isVIPOnly && !isPlayerVIP) return false;
    return (minLevel < 1 || playerLevel >= minLevel) && (maxLevel < 1 || playerLevel <= maxLevel);
}
