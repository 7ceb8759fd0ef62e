// What levels in a clan bring, in words: all of it together by the clan's totem, step by step on a member's own sheet.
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
std::vector<Line> TotalsOf(int level);  // for members who are as far as the clan
std::vector<Line> BroughtBy(int level);
}  // namespace ClanPerks
