// Packs and mounts that are sold only at a time of year or while an event runs, and packs whose drops change with it.
#pragma once
#include <string_view>
#include <vector>

#include "base/Time.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

struct ItemPack;

enum class ThemeTypes : std::int32_t { Default, Valentines, StPatricks, Easter, Summer, Halloween, Xmas };

namespace ConfigData {
// --- Packs of a season, each year from the first day of a month to the last of another, at 8 in the morning.
// Year 1 for every other pack.
bool IsOnceAYearItemPack(std::string_view id);
DateTime GetOnceAYearItemPackStartTime(std::string_view id);  // of the season that runs or comes next
DateTime GetOnceAYearItemPackEndTime(std::string_view id);
bool IsOnceAYearItemPackActive(std::string_view id, DateTime time);

// --- Events that sell a pack or a mount; none for most
std::vector<WorldRandomEventType> GetWorldRandomEventTypesForItemPack(std::string_view id);
std::vector<WorldFakeRandomEventType> GetWorldFakeRandomEventTypeForItemPack(std::string_view id);
std::vector<WorldRandomEventType> GetWorldRandomEventTypesForFlyingMount(BlockType mount);

// Event lures and shards join the boosters in their time and leave them after it; what isn't released yet goes.
void AdjustItemPackToCalendar(ItemPack& pack);

// --- How screens dress up
ThemeTypes GetThemeTypeByWorldRandomEventType(WorldRandomEventType event);
ThemeTypes GetCurrentThemeType();
}  // namespace ConfigData
