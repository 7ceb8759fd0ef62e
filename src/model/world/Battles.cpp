// Players can fight in the areas of battle locks, while the owner has switched the battle on.
#include "model/config/rules/Locks.h"
#include "model/items/Locks.h"
#include "model/player/PlayerData.h"
#include "model/requests/PlacedItemRequests.h"
#include "model/world/LockAccess.h"
#include "model/world/World.h"

namespace {
bool IsBattleLock(const std::shared_ptr<ILockSmall>& lock) {
    return lock && ConfigData::IsBlockLockBattle(lock->blockType);
}
}  // namespace

// A battle lock decides in its area. Everywhere else, even in the areas of plain locks, the world's lock decides.
const LockData* World::FindBattleLock(Vector2i p) const {
    const auto small = GetLockSmallWhichLockAreaContainsMapPoint(p);
    if (IsBattleLock(small)) return small.get();
    const LockData* world = lockWorldDataHelper.get();
    return world && ConfigData::IsBlockLockBattle(world->blockType) ? world : nullptr;
}

BattleState World::GetBattleState(Vector2i p, BlockType* lockBlockType) const {
    const LockData* lock = FindBattleLock(p);
    if (lockBlockType) *lockBlockType = lock ? lock->blockType : BlockType::None;
    if (!lock || !lock->isBattleOn) return BattleState::Off;
    return ConfigData::IsBlockFactionLock(lock->blockType) ? BattleState::FactionBattle : BattleState::DefaultBattle;
}

bool World::IsBattleOn(Vector2i p, bool* useBattleHitMode) const {
    const LockData* lock = FindBattleLock(p);
    const bool isOn = lock && lock->isBattleOn;
    if (useBattleHitMode) {
        // Where visitors can't build anyway, their hits are aimed at other players.
        const auto small = GetLockSmallWhichLockAreaContainsMapPoint(p);
        *useBattleHitMode = isOn && !lock->isOpen && (!small || small.get() == lock);
    }
    return isOn;
}

void World::ToggleAllPlayerBattleLockBattles(const PlayerData& player) const {
    std::vector<std::int32_t> itemIds;
    const auto note = [&](const LockData& lock) {
        if (lock.isBattleOn && (player.IsStaff() || HasSomeAccess(*this, lock, player))) itemIds.push_back(lock.itemId);
    };
    if (lockWorldDataHelper) note(*lockWorldDataHelper);
    for (const auto& lock : lockSmallDataHelper) note(*lock);
    if (!itemIds.empty()) OutgoingMessages::SendToggleAllBattleLocksMessage(itemIds);
}
