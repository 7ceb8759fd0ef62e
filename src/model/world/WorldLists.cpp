#include "model/config/Limits.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/Locks.h"
#include "model/config/rules/Npcs.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/player/PlayerData.h"
#include "model/world/World.h"

float World::GetWorldRatingsAverage() const {
    if (worldRatings.empty()) return 0;
    int sum = 0;
    for (const RatingPair& pair : worldRatings)
        if (pair.rating <= 5) sum += pair.rating;
    return float(sum) / float(worldRatings.size());
}

// --- Random events ---

void World::SetWorldRandomEventRunning(WorldRandomEventType type, bool isRunning) {
    const auto event = std::ranges::find(worldRandomEventData, type, &WorldRandomEventData::eventType);
    if (event != worldRandomEventData.end()) event->currentlyRunning = isRunning;
}

WorldRandomEventType World::GetRunningWorldRandomEventType() const {
    const auto event = std::ranges::find(worldRandomEventData, true, &WorldRandomEventData::currentlyRunning);
    return event == worldRandomEventData.end() ? WorldRandomEventType::None : event->eventType;
}

bool World::ShouldPlayMusicByRandomEventStatus() const {
    return ConfigData::GetMusicIndexFromWorldRandomEventType(GetRunningWorldRandomEventType()) == 0;
}

// --- Deaths ---

void World::SetPlayerMaxDeathsCount(int deaths) {
    playerMaxDeathsCount = std::clamp(deaths, ConfigData::playerMinDeathCount, ConfigData::playerMaxDeathCount);
}

int World::GetPlayerMaxDeathsCount(const PlayerData* player) const {
    const bool isHard = worldType == WorldType::NetherWorld || worldType == WorldType::SecretBaseLaboratory;
    const bool hasOneMore = isHard && player && player->GetIsPerkActive(PerksType::OneMoreTry);
    return playerMaxDeathsCount + (hasOneMore ? PerkData::oneMoreTry : 0);
}

bool World::IsDeathCounterActive() const {
    return ContainsBlock(BlockType::DeathCounter) || ContainsBlock(BlockType::NetherDeathCounter);
}

// --- What a world must not contain to be traded ---

bool World::AreGiftBoxesEmpty() const {
    bool areEmpty = true;
    ForEachWorldItem([&](Vector2i, const WorldItem& item) {
        areEmpty = areEmpty && !(ConfigData::IsBlockGiftBox(item->blockType) && item->GetIsSomethingIn());
    });
    return areEmpty;
}

bool World::DoesWorldContainUntradeableBlocks() const {
    // The world's own lock is traded with it, and so is everything behind the lock.
    constexpr BlockSet ownLocks{BlockType::LockWorld,     BlockType::LockPlatinum,
                                BlockType::LockWorldDark, BlockType::LockWorldBattle,
                                BlockType::LockWorldNoob, BlockType::LockWorldBattleFaction};
    const auto isTradeable = [&](Vector2i p) {
        const BlockType block = GetBlockType(p);
        if (ConfigData::IsBlockUntradeable(block)) return ownLocks.Contains(block);
        return !ConfigData::IsBlockUntradeable(GetBlockBackgroundType(p)) &&
               !ConfigData::IsBlockUntradeable(GetBlockWaterType(p)) &&
               !ConfigData::IsBlockUntradeable(GetBlockWiringType(p));
    };
    for (int x = 0; x < worldSizeX; x++)
        for (int y = 0; y < worldSizeY; y++)
            if (!isTradeable({x, y})) return true;
    return false;
}
