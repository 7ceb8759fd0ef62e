// Packs and mounts that are only sold in a season or during an event, and packs whose drops change with it.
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
// Other packs have the year 1.
bool IsOnceAYearItemPack(std::string_view id);
DateTime GetOnceAYearItemPackStartTime(std::string_view id);  // of the current or next season
DateTime GetOnceAYearItemPackEndTime(std::string_view id);
bool IsOnceAYearItemPackActive(std::string_view id, DateTime time);

// --- Events during which a pack or a mount is sold; none for most
std::vector<WorldRandomEventType> GetWorldRandomEventTypesForItemPack(std::string_view id);
std::vector<WorldFakeRandomEventType> GetWorldFakeRandomEventTypeForItemPack(std::string_view id);
std::vector<WorldRandomEventType> GetWorldRandomEventTypesForFlyingMount(BlockType mount);

// Adds event lures and shards to the booster packs, but only in their season, and removes all unreleased items.
void AdjustItemPackToCalendar(ItemPack& pack);

// --- How screens are decorated
ThemeTypes GetThemeTypeByWorldRandomEventType(WorldRandomEventType event);
ThemeTypes GetCurrentThemeType();
}  // namespace ConfigData
