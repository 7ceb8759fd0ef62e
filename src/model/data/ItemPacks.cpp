#include "model/data/ItemPacks.h"

#include <algorithm>

#include "model/config/rules/ItemPackCalendar.h"
#include "model/data/EventDates.h"
#include "model/transport/BrindleTime.h"

namespace {
auto FindDrop(std::vector<PackDrop>& drops, BlockType type) {
    return std::find_if(drops.begin(), drops.end(), [&](const PackDrop& drop) { return drop.item.blockType == type; });
}

template <class Event>
bool FindRunning(const std::vector<Event>& events, DateTime* end) {
    for (const Event event : events)
        if (EventDates::IsEventActive(event)) {
            if (end) *end = EventDates::GetNextEventEndDateTime(event);
            return true;
        }
    return false;
}
}  // namespace

bool ItemPack::ShouldEventsOrOnceAYearActivateItemPack(DateTime* end) const {
    if (FindRunning(ConfigData::GetWorldRandomEventTypesForItemPack(id), end) ||
        FindRunning(ConfigData::GetWorldFakeRandomEventTypeForItemPack(id), end))
        return true;
    if (!ConfigData::IsOnceAYearItemPackActive(id, BrindleTime::Get())) return false;
    if (end) *end = ConfigData::GetOnceAYearItemPackEndTime(id);
    return true;
}

void ItemPacks::AddNewItemPack(ItemPack pack) {
    for (const auto* bucket : {&pack.randomDropsBucket1, &pack.randomDropsBucket2})
        for (const PackDrop& drop : *bucket) itemRarities[drop.item] = drop.valuation;
    itemPacks[pack.categoryId].push_back(std::move(pack));
}

std::vector<std::string> ItemPacks::GetCategoryIDs() {
    std::vector<std::string> ids;
    for (const auto& [id, packs] : itemPacks) ids.push_back(id);
    return ids;
}

const ItemPack* ItemPacks::FindItemPack(const std::string& id) {
    if (id.empty()) return nullptr;
    for (const auto& [category, packs] : itemPacks)
        for (const ItemPack& pack : packs)
            if (pack.id == id) return &pack;
    return nullptr;
}

ItemPack ItemPacks::GetItemPack(const std::string& id) {
    const ItemPack* found = FindItemPack(id);
    if (!found) return {.id = "UNAVAILABLE"};
    ItemPack pack = *found;
    ConfigData::AdjustItemPackToCalendar(pack);
    return pack;
}

ItemPack ItemPacks::GetHalloweenTowerItemPackByDate(DateTime date) {
    constexpr auto tower = WorldRandomEventType::HalloweenTower;
    const DateTime start = EventDates::GetEventStartDateTime(tower);
    if (date < start || date >= EventDates::GetNextEventEndDateTime(tower)) return GetItemPack("");
    return GetItemPack("HalloweenBooster" + std::to_string((date - start).Days() / 7 + 1));
}

void ItemPacks::AddRandomDropBucket1IntoItemPack(ItemPack& pack, const PackDrop& drop) {
    if (FindDrop(pack.randomDropsBucket1, drop.item.blockType) == pack.randomDropsBucket1.end())
        pack.randomDropsBucket1.push_back(drop);
}

void ItemPacks::RemoveRandomDropBucket1FromItemPack(ItemPack& pack, BlockType type) {
    const auto drop = FindDrop(pack.randomDropsBucket1, type);
    if (drop != pack.randomDropsBucket1.end()) pack.randomDropsBucket1.erase(drop);
}
