#include "model/config/rules/ItemPackCalendar.h"

#include <algorithm>

#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Pick.h"
#include "model/data/Blueprints.h"
#include "model/data/EventDates.h"
#include "model/data/ItemPacks.h"
#include "model/transport/BrindleTime.h"

using enum WorldRandomEventType;

namespace {
struct Season {
    int startMonth, endMonth;
    std::initializer_list<std::string_view> packs;
};
const Season seasons[] = {
    {12,
     2,
     {"WinterOrb", "WinterPack", "BlueprintJetPackSnow", "OrbWeatherSnowStorm", "Snowman", "BlueprintNecklaceFrost",
      "OrbWeatherAuroraBorealis", "OrbWeatherLightSnow", "SnowcastleKit", "WinterDecoKit", "FrostWings", "Penguin"}},
    {6, 8, {"BlueSkyBackgroundOrb", "Turtle", "Sun", "SummerKit", "Squid"}},
};

template <class Event>
struct Sale {
    Event event;
    std::initializer_list<std::string_view> packs;
};
const Sale<WorldRandomEventType> eventSales[] = {
    {StPatricks, {"Clover", "SaintPatricksBooster"}},
    {EasterEggHunt, {"BlueprintShoesBunnyDark", "Easterbooster", "BlueprintMaskBunnyDark", "BlueprintSuitBunnyDark"}},
    {Summer, {"GoldenPopsicleStatue", "WeaponSunHammer"}},
    {HalloweenTower,
     {"SuitGhostBlue", "BlueprintCapeMidnight", "Ghost", "BlueprintNecklaceSpectral", "Skull", "SuitGhost",
      "SuitGhostPurple", "OrbWeatherHalloween", "OrbWeatherArmageddon", "ContactLensesSnake", "CemeteryOrb", "Bat",
      "Pumpkin", "Eye"}},
    {XmasSnowflakes, {"xmaspack"}},
    {ValentinesDay,
     {"BlueprintCapeLove", "ConsumableValentinesDayPresent", "CandyOrb", "OrbWeatherHearts", "Candyworldbooster",
      "Heart"}},
    {ChineseNewYear, {"FireworksBooster"}},
};
const Sale<WorldFakeRandomEventType> calendarSales[] = {
    {WorldFakeRandomEventType::PetOwnersDay,
     {"Clover", "Ghost", "Turtle", "Skull", "Sun", "Snowman", "Heart", "Bat", "Penguin", "Squid", "Pumpkin", "Eye"}},
    {WorldFakeRandomEventType::Fireworks, {"FireworksBooster"}},
    {WorldFakeRandomEventType::FourthOfJuly, {"FireworksBooster"}},
};

bool Lists(std::initializer_list<std::string_view> packs, std::string_view id) {
    return std::find(packs.begin(), packs.end(), id) != packs.end();
}
const Season* SeasonOf(std::string_view id) {
    for (const Season& season : seasons)
        if (Lists(season.packs, id)) return &season;
    return nullptr;
}
template <class Event, std::size_t count>
std::vector<Event> EventsSelling(const Sale<Event> (&sales)[count], std::string_view id) {
    std::vector<Event> events;
    for (const auto& sale : sales)
        if (Lists(sale.packs, id)) events.push_back(sale.event);
    return events;
}

DateTime LastMorningOf(int year, int month) {
    return (month == 12 ? DateTime::FromDate(year + 1, 1, 1, 8) : DateTime::FromDate(year, month + 1, 1, 8))
        .AddDays(-1);
}

bool IsOnSaleNow(const ItemPack& pack) {
    const DateTime now = BrindleTime::Get();
    DateTime end = pack.limitedTimeEnd;
    const bool isInTime = !pack.NotYet(now) && !pack.NotAnymore(now);
    return (isInTime || pack.ShouldEventsOrOnceAYearActivateItemPack(&end)) && now < end;
}
// Whether a blueprint that needs the shard is on sale now.
bool IsShardWanted(BlockType shard) {
    const std::vector<BlockType> blueprints = Blueprints::GetBlueprintsBlockTypesByShard(shard);
    const auto isOne = [&](const PackDrop& drop) { return std::ranges::count(blueprints, drop.item.blockType) > 0; };
    for (const auto& [category, packs] : ItemPacks::itemPacks)
        for (const ItemPack& pack : packs)
            if (std::ranges::any_of(pack.sureDrops, isOne) && IsOnSaleNow(pack)) return true;
    return false;
}

void PutInOrOut(ItemPack& pack, bool in, const PackDrop& drop) {
    if (in)
        ItemPacks::AddRandomDropBucket1IntoItemPack(pack, drop);
    else
        ItemPacks::RemoveRandomDropBucket1FromItemPack(pack, drop.item.blockType);
}
}  // namespace

bool ConfigData::IsOnceAYearItemPack(std::string_view id) { return SeasonOf(id) != nullptr; }

DateTime ConfigData::GetOnceAYearItemPackStartTime(std::string_view id) {
    const Season* season = SeasonOf(id);
    if (!season) return DateTime::MinValue();
    const DateTime now = BrindleTime::Get();
    const bool overNewYear = season->endMonth < season->startMonth;
    return DateTime::FromDate(now.Year() - (overNewYear && now.Month() <= season->endMonth), season->startMonth, 1, 8);
}

DateTime ConfigData::GetOnceAYearItemPackEndTime(std::string_view id) {
    const Season* season = SeasonOf(id);
    if (!season) return DateTime::MinValue();
    const DateTime now = BrindleTime::Get();
    const bool overNewYear = season->endMonth < season->startMonth;
    return LastMorningOf(now.Year() + (overNewYear && now.Month() >= season->startMonth), season->endMonth);
}

bool ConfigData::IsOnceAYearItemPackActive(std::string_view id, DateTime time) {
    return IsOnceAYearItemPack(id) && GetOnceAYearItemPackStartTime(id) < time &&
           time < GetOnceAYearItemPackEndTime(id);
}

std::vector<WorldRandomEventType> ConfigData::GetWorldRandomEventTypesForItemPack(std::string_view id) {
    return EventsSelling(eventSales, id);
}
std::vector<WorldFakeRandomEventType> ConfigData::GetWorldFakeRandomEventTypeForItemPack(std::string_view id) {
    return EventsSelling(calendarSales, id);
}
std::vector<WorldRandomEventType> ConfigData::GetWorldRandomEventTypesForFlyingMount(BlockType mount) {
    const auto event = Pick<WorldRandomEventType>(mount,
                                                  {{BlockType::MountFlyingRocketSkull, HalloweenSpirits},
                                                   {BlockType::MountFlyingEasterEgg, EasterEggHunt},
                                                   {BlockType::MountFlyingSantaSledge, XmasSnowflakes}},
                                                  None);
    return event == None ? std::vector<WorldRandomEventType>() : std::vector{event};
}

void ConfigData::AdjustItemPackToCalendar(ItemPack& pack) {
    if (pack.id == "Shardbooster") {
        for (const BlockType shard :
             {BlockType::ShardHeart, BlockType::ShardFrost, BlockType::ShardNightmare, BlockType::ShardEaster})
            if (!Blueprints::GetBlueprintsBlockTypesByShard(shard).empty())
                PutInOrOut(pack, IsShardWanted(shard), {InventoryKey(shard), 1, 16, ItemRollValuation::Legendary});
    } else if (pack.id == "LureBooster" || pack.id == "LureBoosterLarge") {
        PutInOrOut(pack, EventDates::IsEventActive(StPatricks),
                   {InventoryKey(BlockType::LureLuckyLure), 3, 56, ItemRollValuation::UltraRare});
    }
    for (auto* drops : {&pack.sureDrops, &pack.randomDropsBucket1, &pack.randomDropsBucket2})
        std::erase_if(*drops, [](const PackDrop& drop) { return !IsBlockAvailableYet(drop.item.blockType); });
}

ThemeTypes ConfigData::GetThemeTypeByWorldRandomEventType(WorldRandomEventType event) {
    switch (event) {
        case StPatricks: return ThemeTypes::StPatricks;
        case EasterEggHunt: return ThemeTypes::Easter;
        case Summer: return ThemeTypes::Summer;
        case HalloweenTower: return ThemeTypes::Halloween;
        case XmasSnowflakes: return ThemeTypes::Xmas;
        case ValentinesDay: return ThemeTypes::Valentines;
        default: return ThemeTypes::Default;
    }
}

ThemeTypes ConfigData::GetCurrentThemeType() {
    for (const auto event : {ValentinesDay, EasterEggHunt, StPatricks, Summer, HalloweenTower, XmasSnowflakes})
        if (EventDates::IsEventActive(event)) return GetThemeTypeByWorldRandomEventType(event);
    return ThemeTypes::Default;
}
