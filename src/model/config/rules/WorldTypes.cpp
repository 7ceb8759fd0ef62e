#include "model/config/rules/WorldTypes.h"

#include <algorithm>

#include "base/Text.h"
#include "model/config/rules/Pick.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

using enum WorldType;

namespace {
struct NamedWorld {
    WorldType type;
    const char* name;
    bool isDynamic = true;
};
constexpr NamedWorld worlds[] = {
    {Tutorial, "TUTORIAL"},
    {DailyBonus, "DAILYBONUS"},
    {Igor, "HALLOWEENCASTLE"},
    {HalloweenTower, "THEBLACKTOWER"},
    {NetherWorld, "NETHERWORLD"},
    {LeprechaunCave, "LEPRECHAUNCAVE"},
    {SummerQuest, "SUMMERQUEST"},
    {DailyQuest, "DAILYQUEST"},
    {DeepNether, "DEEPNETHER"},
    {VantoraStation, "VANTORASTATION"},
    {SecretBaseLaboratory, "SECRETBASE"},
    {SuperHero, "FORESTHILLS"},
    {Tutorial2, "TUTORIAL2"},
    {LoreWorld, "101011011110", false},
    {LoreWorld2, "SAECULUM", false},
    {LoreWorldPublic, "ADE", false},
    {VantoraMines, "VANTORAMINES"},
    {GeneratedMine, "MINEWORLD"},
    {Hangar, "HANGAR"},
    {JetRace, "JETRACE"},
    {Fishing101, "FISHING-101"},
};
constexpr std::string_view loungePrefix = "LOUNGE_";

const NamedWorld* Find(std::string_view worldName) {
    const std::string name = ToUpper(worldName);
    const auto found =
        std::find_if(std::begin(worlds), std::end(worlds), [&](auto& each) { return name == each.name; });
    return found == std::end(worlds) ? nullptr : found;
}

// Dangerous worlds: health doesn't regenerate, and hits strike enemies first.
bool IsAdventure(WorldType type) {
    return IsOneOf(type, {NetherWorld, DeepNether, SecretBaseLaboratory, GeneratedMine, JetRace});
}
}  // namespace

WorldType ConfigData::GetWorldTypeByWorldName(std::string_view worldName) {
    if (const NamedWorld* world = Find(worldName)) return world->type;
    return ToUpper(worldName).starts_with(loungePrefix) ? Lounge : Default;
}

std::string ConfigData::GetWorldNameFromWorldType(WorldType type) {
    for (const NamedWorld& world : worlds)
        if (world.type == type) return world.name;
    return type == Lounge ? std::string(loungePrefix) : std::string();
}

bool ConfigData::IsDynamicWorld(std::string_view worldName) {
    const NamedWorld* world = Find(worldName);
    return (world && world->isDynamic) || worldName.starts_with(loungePrefix);
}

bool ConfigData::IsWorldSpecialWorld(WorldType type) {
    return IsAdventure(type) || IsOneOf(type, {HalloweenTower, LoreWorld, LoreWorld2});
}

bool ConfigData::CanWarpToWorld(std::string_view worldName) {
    const WorldType type = GetWorldTypeByWorldName(worldName);
    const bool isPlace = !worldName.empty() && worldName[0] != '#';  // "#menu" and the like aren't worlds
    return isPlace && !IsWorldSpecialWorld(type) && type != Tutorial && type != Tutorial2;
}

bool ConfigData::CanWarpFromThisWorld() {
    const PlayerData* player = StaticPlayer::playerData;
    return !player || !IsOneOf(player->currentWorldType, {Tutorial, HalloweenTower, NetherWorld, DeepNether,
                                                          SecretBaseLaboratory, Tutorial2, JetRace});
}

bool ConfigData::IsHealthRegenerationOnByWorldType(WorldType type) { return !IsAdventure(type); }
bool ConfigData::IsDropAllowedByWorldType(WorldType type) { return type != HalloweenTower; }
bool ConfigData::IsShopAllowedByWorldType(WorldType type) { return type != HalloweenTower; }
bool ConfigData::IsRespawnAllowedByWorldType(WorldType type, int livesLeft) {
    if (type == NetherWorld || type == SecretBaseLaboratory) return livesLeft > 0;
    return !IsAdventure(type) && type != HalloweenTower;
}
bool ConfigData::IsRespawnByPlayerCommandAllowedByWorldType(WorldType type) {
    return !IsAdventure(type) && type != HalloweenTower;
}
bool ConfigData::ShouldUseBattleHitModeByWorldType(WorldType type) { return IsAdventure(type); }
bool ConfigData::ShouldShowEntrancePortalButtonByWorldType(WorldType type) {
    return !IsAdventure(type) && type != LoreWorld && type != LoreWorld2;
}
bool ConfigData::IsWorldReloadAllowed(WorldType type) { return !IsWorldSpecialWorld(type); }
bool ConfigData::IsOptionsMenuWorldInfoVisibleForWorldType(WorldType type) {
    return !IsOneOf(type, {Tutorial2, LoreWorld, LoreWorld2, LoreWorldPublic});
}
bool ConfigData::CanTakeScreenshotWorld(WorldType type) { return type == Default; }
bool ConfigData::CanPlaceBlockByWorldType(WorldType, BlockType blockType) {
    return blockType != BlockType::StorageForUntradeables;
}
