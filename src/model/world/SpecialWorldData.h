// What a player has achieved in the current run: in a tower, the nether, a laboratory, a mine or a race. The server
// starts a run with a list of numbers, then reports what happens; screens show the totals. Client and server share the
// numbers of events and the order of the list.
#pragma once
#include <array>
#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "model/player/InventoryKey.h"
#include "model/world/CollectableData.h"

class WorldClientSpecialData {
public:
    // "SWDe": the events of all runs. Each kind of run adds its own.
    enum Event : std::int32_t { Installed = 1, Started, Lost, Finished, CountsDown = 7, Killed };
    // The first number of a countdown. The last two are only used in the tower.
    enum Phase : std::int64_t { WaitsForPlayers = 1, GetsReady, FireStops = 4, TowerEnds };

    virtual ~WorldClientSpecialData() = default;

    // A list of the wrong length is logged; then only those values are reset that start anew with every run.
    virtual void InitializeEventData(const std::vector<std::int32_t>& rawData) = 0;
    virtual std::vector<std::int32_t> GetEventData() const = 0;  // the same list
    virtual void EventPlayerDied(Vector2i /*mapPoint*/) {}       // the local player
    virtual void EventPlayerDied(const std::string& /*playerId*/, std::int64_t /*timeInTicks*/, Vector2i) {}
    virtual void EventPlayerComplete(const std::string& /*playerId*/, std::int64_t /*timeInTicks*/) {}
    virtual void EventGiftBoxAccessed(Vector2i /*mapPoint*/, const CollectableData& /*items*/) {}
};

class HalloweenTowerClientSpecialData : public WorldClientSpecialData {
public:
    struct Module {
        int startRow = 0, height = 0;
    };
    std::optional<Vector2i> playerDeathCoordinate;
    std::int32_t towerMaxY = 0, exitXPBonus = 0, finalBoxesAccessed = 0;
    std::vector<Module> giftBoxModuleData;
    std::vector<CollectableData> accessedBoxes;

    void InitializeEventData(const std::vector<std::int32_t>& rawData) override;
    std::vector<std::int32_t> GetEventData() const override;
    using WorldClientSpecialData::EventPlayerDied;
    void EventPlayerDied(Vector2i mapPoint) override { playerDeathCoordinate = mapPoint; }
    void EventGiftBoxAccessed(Vector2i mapPoint, const CollectableData& items) override;
    int GetPlayerCompletionPercentage() const;
};

class NetherWorldClientSpecialData : public WorldClientSpecialData {
public:
    static constexpr std::int32_t number = 1;  // "SWDt"
    enum : std::int32_t { ExitOpened = 5, FoundKey = 9, FoundTreasure, Died };

    struct PlayerStats {
        std::int32_t kills = 0, deaths = 0;
        bool finished = false;
    };
    std::int32_t gemsCollected = 0, xpCollected = 0, keysCollected = 0, totalKeys = 0, enemiesKilled = 0;
    std::int32_t totalEnemies = 0, totalGiftBoxes = 0, exitGemBonus = 0, exitXPBonus = 0;
    std::int32_t giftBoxesCollected = 0, crystalsCollected = 0;
    std::map<std::string, PlayerStats> playerStats;  // by player id

    void InitializeEventData(const std::vector<std::int32_t>& rawData) override;
    std::vector<std::int32_t> GetEventData() const override;
    void EventPlayerComplete(const std::string& playerId, std::int64_t timeInTicks) override;
    void EventGiftBoxAccessed(Vector2i mapPoint, const CollectableData& items) override;

    void SetValidPlayers(const std::vector<std::string>& ids);  // and the local one
    void AddPlayerKill(const std::string& id);
    void AddPlayerDeath(const std::string& id) { playerStats[id].deaths++; }
    PlayerStats GetStats(const std::string& id) const;  // all zero for unknown players
    int GetPlayerLivesLeft(const std::string& id, int maxLives) const { return maxLives - GetStats(id).deaths; }
};

class DeepNetherClientSpecialData : public WorldClientSpecialData {
public:
    static constexpr std::int32_t number = 2;
    enum : std::int32_t { ExitOpened = 5 };

    std::int32_t xpCollected = 0, enemiesKilled = 0, totalEnemies = 0, exitXPBonus = 0;
    InventoryKey endPrize;
    std::int16_t endPrizeAmount = 0;

    void InitializeEventData(const std::vector<std::int32_t>& rawData) override;
    std::vector<std::int32_t> GetEventData() const override;
    std::vector<CollectableData> GetEndPrize() const;
};

class GeneratedMineClientSpecialData : public WorldClientSpecialData {
public:
    static constexpr std::int32_t number = 4;
    enum : std::int32_t { Completed = 5, FoundNugget = 9, BrokeGemstone };

    std::int32_t mineLevel = 0, xpCollected = 0, enemiesKilled = 0, totalEnemies = 0, gemstonesBroken = 0;
    std::int32_t totalGemstones = 0, nuggetsCollected = 0, totalNuggets = 0, exitXPBonus = 0;
    InventoryKey endPrize1, endPrize2;
    std::int16_t endPrizeAmount1 = 0, endPrizeAmount2 = 0;
    std::vector<CollectableData> loot;

    void InitializeEventData(const std::vector<std::int32_t>& rawData) override;
    std::vector<std::int32_t> GetEventData() const override;
    std::vector<CollectableData> GetEndPrize() const;  // none to two
    void SendMineAnalytics(bool died) const;
};

class SecretBaseLaboratoryClientSpecialData : public WorldClientSpecialData {
public:
    static constexpr std::int32_t number = 3;
    enum : std::int32_t { RoomOpened = 5, BossCame = 10 };

    std::int32_t enemiesKilled = 0, totalEnemies = 0, xpCollected = 0, exitXPBonus = 0;
    std::int32_t localPlayerKills = 0, roomsReached = 0, finalBoxesAccessed = 0, completionTimeInSeconds = 0;
    struct Room {
        Vector2i corner, size;
    };
    std::optional<Room> finalModuleData;  // the last room
    std::vector<CollectableData> accessedBoxes;
    std::set<std::string> players;  // by id

    void InitializeEventData(const std::vector<std::int32_t>& rawData) override;
    std::vector<std::int32_t> GetEventData() const override;
    void EventGiftBoxAccessed(Vector2i mapPoint, const CollectableData& items) override;
    void SetValidPlayers(const std::vector<std::string>& ids);  // and the local one
};

class JetRaceClientSpecialData : public WorldClientSpecialData {
public:
    static constexpr std::int32_t number = 5;
    enum : std::int32_t { TookTokens = 10 };
    static constexpr int startX = 25;  // the hall before it isn't part of the track

    struct PlayerStats {
        std::string playerId, playerName, playerClanTag;
        std::int64_t timeInTicks = 0;  // at the finish or at death; 0 on the way
        std::int32_t coinsCollected = 0, completionPercentage = 0;
        bool finished = false;
        std::map<BlockType, std::int32_t> specialTokensCollected;  // only the local player's

        int GetCompletionPercentage() const { return finished ? 100 : completionPercentage; }
        bool IsAlive() const { return finished || timeInTicks == 0; }
        std::string GetTimeString() const;  // "01:23:45", minutes to hundredths; empty on the way
        // Below 0 if the first ranks higher. Null ranks last.
        static int Compare(const PlayerStats* first, const PlayerStats* second);
    };
    std::vector<PlayerStats> playerStats;
    bool localPlayerFinished = false, practiceMode = false;
    std::int32_t sawStartX = 0, finishLineX = std::numeric_limits<std::int32_t>::max();
    BlockType coinBlockType = BlockType::None, exitRewardType = BlockType::None;
    std::int32_t exitRewardAmount = 1;

    void InitializeEventData(const std::vector<std::int32_t>& rawData) override;
    std::vector<std::int32_t> GetEventData() const override;
    void EventPlayerDied(Vector2i mapPoint) override;
    void EventPlayerDied(const std::string& playerId, std::int64_t timeInTicks, Vector2i mapPoint) override;
    void EventPlayerComplete(const std::string& playerId, std::int64_t timeInTicks) override;

    void SetValidPlayers(const std::vector<std::string>& ids);
    void AddPlayerCoins(const std::string& playerId, BlockType coinType, int coins);
    const PlayerStats* GetLocalPlayerStats() const;  // null if the player isn't racing

private:
    PlayerStats* Find(const std::string& playerId);
    int GetCompletionPercentage(int column) const;
};
