#include "model/world/SpecialWorldData.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Time.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Minigames.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/Prizes.h"
#include "model/items/Containers.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerPresenter.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
bool HasLength(const std::vector<std::int32_t>& rawData, std::size_t length) {
    if (rawData.size() == length) return true;
    LogError("Faulty input: {} numbers", rawData.size());
    return false;
}

bool IsLocalPlayer(const std::string& id) {
    return StaticPlayer::playerData && StaticPlayer::playerData->playerId == id;
}

// Clan members earn more.
std::int32_t WithClanBonus(std::int32_t experience) {
    const PlayerData* player = StaticPlayer::playerData.Get();
    return player ? Prizes::WithClanBonus(*player, experience) : experience;
}

CollectableData Bundle(InventoryKey key, std::int16_t amount) { return {key.blockType, amount, key.itemType}; }

bool IsInside(Vector2i p, Vector2i corner, Vector2i size) {
    return p.x >= corner.x && p.y >= corner.y && p.x < corner.x + size.x && p.y < corner.y + size.y;
}
int CountGiftBoxes(Vector2i corner, Vector2i size) {
    int count = 0;
    if (SessionState::world)
        SessionState::world->ForEachWorldItem(
            [&](Vector2i p, const WorldItem& item) { count += As<IGiftBox>(item) && IsInside(p, corner, size); });
    return count;
}
}  // namespace

// --- The tower ---

// The tower's height, the bonus, then pairs of numbers: the first row and the height of each part with a gift box.
void HalloweenTowerClientSpecialData::InitializeEventData(const std::vector<std::int32_t>& rawData) {
    if (rawData.size() < 2 || rawData.size() % 2 != 0) {
        HasLength(rawData, 2);
        return;
    }
    towerMaxY = rawData[0];
    exitXPBonus = WithClanBonus(rawData[1]);
    for (std::size_t i = 2; i < rawData.size(); i += 2) giftBoxModuleData.push_back({rawData[i], rawData[i + 1]});
    finalBoxesAccessed = 0;
}
std::vector<std::int32_t> HalloweenTowerClientSpecialData::GetEventData() const {
    std::vector<std::int32_t> figures{towerMaxY, exitXPBonus};
    for (const Module& module : giftBoxModuleData) figures.insert(figures.end(), {module.startRow, module.height});
    return figures;
}

int HalloweenTowerClientSpecialData::GetPlayerCompletionPercentage() const {
    if (!playerDeathCoordinate) return 100;
    return towerMaxY > 0 ? Truncated<int>(100 * float(playerDeathCoordinate->y) / float(towerMaxY)) : 0;
}

void HalloweenTowerClientSpecialData::EventGiftBoxAccessed(Vector2i p, const CollectableData& items) {
    const bool isAtTheTop = p.y > towerMaxY && !giftBoxModuleData.empty();
    const bool isOnTheWay = std::ranges::any_of(giftBoxModuleData, [&](const Module& module) {
        return p.y >= module.startRow && p.y < module.startRow + module.height;
    });
    if (!isAtTheTop && !isOnTheWay) return;
    accessedBoxes.push_back(items);
    if (p.y <= towerMaxY) return;
    const Vector2i size = SessionState::world
                              ? Vector2i(SessionState::world->worldSizeX, SessionState::world->worldSizeY - towerMaxY)
                              : Vector2i();
    if (++finalBoxesAccessed >= CountGiftBoxes({0, towerMaxY}, size))
        PlayerPresenter::Current().ShowResultsUI(false, "");
}

// --- The nether ---

void NetherWorldClientSpecialData::InitializeEventData(const std::vector<std::int32_t>& rawData) {
    if (!HasLength(rawData, 9)) return;
    std::int32_t* const fields[] = {&gemsCollected, &xpCollected,    &keysCollected, &totalKeys,  &enemiesKilled,
                                    &totalEnemies,  &totalGiftBoxes, &exitGemBonus,  &exitXPBonus};
    for (std::size_t i = 0; i < rawData.size(); i++) *fields[i] = rawData[i];
    exitXPBonus = WithClanBonus(exitXPBonus);
    crystalsCollected = giftBoxesCollected = 0;
}
std::vector<std::int32_t> NetherWorldClientSpecialData::GetEventData() const {
    return {gemsCollected, xpCollected,    keysCollected, totalKeys,  enemiesKilled,
            totalEnemies,  totalGiftBoxes, exitGemBonus,  exitXPBonus};
}

void NetherWorldClientSpecialData::EventPlayerComplete(const std::string& playerId, std::int64_t) {
    playerStats[playerId].finished = true;
}

void NetherWorldClientSpecialData::EventGiftBoxAccessed(Vector2i, const CollectableData& items) {
    if (items.blockType != BlockType::NetherCrystal) return;
    giftBoxesCollected++;
    crystalsCollected += items.amount;
}

void NetherWorldClientSpecialData::SetValidPlayers(const std::vector<std::string>& ids) {
    if (StaticPlayer::playerData) playerStats.try_emplace(StaticPlayer::playerData->playerId);
    for (const std::string& id : ids) playerStats.try_emplace(id);
}

void NetherWorldClientSpecialData::AddPlayerKill(const std::string& id) {
    enemiesKilled++;
    playerStats[id].kills++;
}

NetherWorldClientSpecialData::PlayerStats NetherWorldClientSpecialData::GetStats(const std::string& id) const {
    const auto found = playerStats.find(id);
    return found == playerStats.end() ? PlayerStats() : found->second;
}

void DeepNetherClientSpecialData::InitializeEventData(const std::vector<std::int32_t>& rawData) {
    xpCollected = 0;
    if (!HasLength(rawData, 5)) return;
    enemiesKilled = rawData[0];
    totalEnemies = rawData[1];
    endPrize = InventoryKey::IntToInventoryKey(rawData[2]);
    endPrizeAmount = std::int16_t(rawData[3]);
    exitXPBonus = WithClanBonus(rawData[4]);
}
std::vector<std::int32_t> DeepNetherClientSpecialData::GetEventData() const {
    return {enemiesKilled, totalEnemies, InventoryKey::InventoryKeyToInt(endPrize), endPrizeAmount, exitXPBonus};
}

std::vector<CollectableData> DeepNetherClientSpecialData::GetEndPrize() const {
    return {Bundle(endPrize, endPrizeAmount)};
}

// --- The mine ---

void GeneratedMineClientSpecialData::InitializeEventData(const std::vector<std::int32_t>& rawData) {
    xpCollected = 0;
    loot.clear();
    if (!HasLength(rawData, 12)) return;
    std::int32_t* const counts[] = {&mineLevel,    &enemiesKilled, &nuggetsCollected, &gemstonesBroken,
                                    &totalEnemies, &totalNuggets,  &totalGemstones};
    for (std::size_t i = 0; i < std::size(counts); i++) *counts[i] = rawData[i];
    endPrize1 = InventoryKey::IntToInventoryKey(rawData[7]);
    endPrizeAmount1 = std::int16_t(rawData[8]);
    endPrize2 = InventoryKey::IntToInventoryKey(rawData[9]);
    endPrizeAmount2 = std::int16_t(rawData[10]);
    exitXPBonus = WithClanBonus(rawData[11]);
}
std::vector<std::int32_t> GeneratedMineClientSpecialData::GetEventData() const {
    return {mineLevel,        enemiesKilled,
            nuggetsCollected, gemstonesBroken,
            totalEnemies,     totalNuggets,
            totalGemstones,   InventoryKey::InventoryKeyToInt(endPrize1),
            endPrizeAmount1,  InventoryKey::InventoryKeyToInt(endPrize2),
            endPrizeAmount2,  exitXPBonus};
}

std::vector<CollectableData> GeneratedMineClientSpecialData::GetEndPrize() const {
    std::vector<CollectableData> prizes;
    for (const auto& [key, amount] : {std::pair(endPrize1, endPrizeAmount1), std::pair(endPrize2, endPrizeAmount2)})
        if (key.blockType != BlockType::None && amount > 0) prizes.push_back(Bundle(key, amount));
    return prizes;
}

void GeneratedMineClientSpecialData::SendMineAnalytics(bool died) const {
    PlayerPresenter::MineRun run{.level = mineLevel,
                                 .died = died,
                                 .nuggets = nuggetsCollected,
                                 .experience = xpCollected + (died ? 0 : exitXPBonus),
                                 .gemstonesBroken = gemstonesBroken,
                                 .kills = enemiesKilled};
    for (const CollectableData& item : loot) {
        const auto size = std::size_t(ConfigData::GetMiningGemstoneSizeByBlockType(item.blockType));
        if (size > 0 && size <= run.gemstones.size()) run.gemstones[size - 1] += item.amount;
        if (ConfigData::IsMiningIngredient(item.blockType)) run.ingredients += item.amount;
    }
    PlayerPresenter::Current().TrackMiningEnd(run);
}

// --- The laboratory ---

void SecretBaseLaboratoryClientSpecialData::InitializeEventData(const std::vector<std::int32_t>& rawData) {
    completionTimeInSeconds = localPlayerKills = roomsReached = 0;
    if (!HasLength(rawData, 6)) return;
    totalEnemies = rawData[0];
    finalModuleData = {{rawData[1], rawData[2]}, {rawData[3], rawData[4]}};
    exitXPBonus = WithClanBonus(rawData[5]);
}
std::vector<std::int32_t> SecretBaseLaboratoryClientSpecialData::GetEventData() const {
    const auto [corner, size] = finalModuleData.value_or(Room());
    return {totalEnemies, corner.x, corner.y, size.x, size.y, exitXPBonus};
}

void SecretBaseLaboratoryClientSpecialData::SetValidPlayers(const std::vector<std::string>& ids) {
    if (StaticPlayer::playerData) players.insert(StaticPlayer::playerData->playerId);
    players.insert(ids.begin(), ids.end());
}

void SecretBaseLaboratoryClientSpecialData::EventGiftBoxAccessed(Vector2i p, const CollectableData& items) {
    if (!finalModuleData) return;
    accessedBoxes.push_back(items);
    const auto& [corner, size] = *finalModuleData;
    if (!IsInside(p, corner, size) || ++finalBoxesAccessed < CountGiftBoxes(corner, size)) return;
    const std::string time =
        completionTimeInSeconds > 0
            ? TextManager::ParseTimespan(TimeSpan::FromSeconds(completionTimeInSeconds), 2, false, false, true, true)
            : Text("N_A");
    PlayerPresenter::Current().ShowResultsUI(false, time);
}

// --- The race ---

void JetRaceClientSpecialData::InitializeEventData(const std::vector<std::int32_t>& rawData) {
    localPlayerFinished = false;
    if (!HasLength(rawData, 6)) return;
    practiceMode = rawData[0] == 1;
    sawStartX = rawData[1];
    finishLineX = rawData[2];
    coinBlockType = BlockType(rawData[3]);
    exitRewardType = BlockType(rawData[4]);
    exitRewardAmount = rawData[5];
}
std::vector<std::int32_t> JetRaceClientSpecialData::GetEventData() const {
    return {practiceMode, sawStartX, finishLineX, int(coinBlockType), int(exitRewardType), exitRewardAmount};
}

void JetRaceClientSpecialData::SetValidPlayers(const std::vector<std::string>& ids) {
    for (const std::string& id : ids) {
        const PlayerPresenter::NameTag tag = PlayerPresenter::Current().GetNameTag(id);
        PlayerStats stats{.playerId = id, .playerName = tag.name, .playerClanTag = tag.clanTag};
        if (IsLocalPlayer(id)) {
            stats.playerName = StaticPlayer::playerName;
            if (StaticPlayer::playerData->IsInClan()) stats.playerClanTag = StaticPlayer::playerData->clanTag;
        }
        if (stats.playerName.empty()) stats.playerName = "PLAYER_" + id;
        playerStats.push_back(std::move(stats));
    }
}

JetRaceClientSpecialData::PlayerStats* JetRaceClientSpecialData::Find(const std::string& playerId) {
    const auto found = std::ranges::find(playerStats, playerId, &PlayerStats::playerId);
    return found == playerStats.end() ? nullptr : &*found;
}
const JetRaceClientSpecialData::PlayerStats* JetRaceClientSpecialData::GetLocalPlayerStats() const {
    const auto found =
        std::ranges::find_if(playerStats, [](const PlayerStats& stats) { return IsLocalPlayer(stats.playerId); });
    return found == playerStats.end() ? nullptr : &*found;
}

int JetRaceClientSpecialData::GetCompletionPercentage(int column) const {
    if (finishLineX <= 0) return 0;
    return Truncated<int>(100 * std::clamp(float(column - startX) / float(finishLineX), 0.0f, 1.0f));
}

void JetRaceClientSpecialData::EventPlayerDied(Vector2i mapPoint) {
    if (!StaticPlayer::playerData) return;
    if (PlayerStats* stats = Find(StaticPlayer::playerData->playerId))
        stats->completionPercentage = GetCompletionPercentage(mapPoint.x);
}

void JetRaceClientSpecialData::EventPlayerDied(const std::string& playerId, std::int64_t timeInTicks, Vector2i p) {
    const bool isLocal = IsLocalPlayer(playerId);
    if (PlayerStats* stats = Find(playerId)) {
        // The server may not know the position.
        if (!isLocal)
            stats->completionPercentage =
                GetCompletionPercentage(p.x < 1 ? PlayerPresenter::Current().GetOtherPlayerMapPoint(playerId).x : p.x);
        stats->timeInTicks = timeInTicks;
    }
    if (!isLocal) PlayerPresenter::Current().UpdateRaceResults();
}

void JetRaceClientSpecialData::EventPlayerComplete(const std::string& playerId, std::int64_t timeInTicks) {
    if (PlayerStats* stats = Find(playerId)) {
        stats->timeInTicks = timeInTicks;
        stats->finished = true;
        stats->completionPercentage = 100;
    }
    if (!IsLocalPlayer(playerId)) PlayerPresenter::Current().UpdateRaceResults();
}

void JetRaceClientSpecialData::AddPlayerCoins(const std::string& playerId, BlockType coinType, int coins) {
    const bool isLocal = IsLocalPlayer(playerId);
    PlayerStats* stats = Find(playerId);
    if (coinType != coinBlockType) {
        if (stats && isLocal) stats->specialTokensCollected[coinType] += coins;
        return;
    }
    if (stats) stats->coinsCollected += coins;
    if (!isLocal) PlayerPresenter::Current().UpdateRaceResults();
}

std::string JetRaceClientSpecialData::PlayerStats::GetTimeString() const {
    if (timeInTicks < 1) return "";
    const std::int64_t hundredths = timeInTicks / (TimeSpan::ticksPerSecond / 100);
    return fmt::format("{:02}:{:02}:{:02}", hundredths / 6000, hundredths / 100 % 60, hundredths % 100);
}

int JetRaceClientSpecialData::PlayerStats::Compare(const PlayerStats* first, const PlayerStats* second) {
    if (!first || !second) return int(!first) - int(!second);
    // Players who have finished come first, then those on the way, then the dead.
    const auto rank = [](const PlayerStats& stats) {
        const int group = stats.finished ? 0 : stats.timeInTicks == 0 ? 1 : 2;
        const std::int64_t percentage = group == 2 ? -stats.completionPercentage : 0;
        const std::int64_t coins = group == 0 ? 0 : -stats.coinsCollected;
        return std::tuple(group, percentage, coins, stats.timeInTicks);
    };
    const auto a = rank(*first), b = rank(*second);
    return a < b ? -1 : int(b < a);
}
