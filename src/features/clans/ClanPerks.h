// Texts about the perks of clan levels: the totals for the clan's totem, and level by level for a member's own sheet.
#pragma once
#include <string>
#include <vector>

#include "client/ui/sprites/UISpriteStorage.h"
#include "model/config/Limits.h"

namespace ClanPerks {
inline constexpr int topLevel = ConfigData::clanMaxLevel;
struct Line {
    ClanPerkIcon icon;
    std::string text;
};
std::vector<Line> TotalsOf(int level);  // for members whose own level is as high as the clan's
std::vector<Line> BroughtBy(int level);
}  // namespace ClanPerks
