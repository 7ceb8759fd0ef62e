// The records of placed items, and the world's lists of locks and rules.
#include "base/Settings.h"
#include "model/config/Limits.h"
#include "model/config/rules/Locks.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/config/rules/WornItems.h"
#include "model/items/Containers.h"
#include "model/items/DataFactory.h"
#include "model/items/Doors.h"
#include "model/items/Locks.h"
#include "model/items/Machines.h"
#include "model/items/Portals.h"
#include "model/items/Rules.h"
#include "model/items/SmallRecords.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"
#include "model/world/World.h"
#include "model/world/WorldPresenter.h"

using enum BlockType;

namespace {
// Only the first record of each kind counts.
template <class Record>
void Take(std::shared_ptr<Record>& helper, const WorldItem& item) {
    if (!helper) helper = std::dynamic_pointer_cast<Record>(item);
}

bool IsRule(const WorldItem& item) {
    return As<IRule>(item) || As<IRuleWeapon>(item) || As<IRulePotion>(item) || As<IRuleMount>(item);
}
}  // namespace

WorldItem World::GetWorldItemData(int itemId) const {
    const std::optional<Vector2i> p = GetWorldItemDataMapPoint(itemId);
    return p ? GetWorldItemData(*p) : nullptr;
}

std::optional<Vector2i> World::GetWorldItemDataMapPoint(int itemId) const {
    const std::span<const WorldItem> items = worldItemsData.Cells();
    const auto found =
        std::ranges::find_if(items, [&](const WorldItem& item) { return item && item->itemId == itemId; });
    if (found == items.end()) return std::nullopt;
    return worldItemsData.PointOf(std::size_t(found - items.begin()));
}

void World::SetWorldItemData(Vector2i p, WorldItem item) {
    if (!IsMapPointInWorld(p)) return;
    const WorldItem old = std::exchange(worldItemsData[p], item);
    for (const WorldItem& each : {old, item})
        if (each && (As<LockData>(each) || IsRule(each))) return FindLocksAndRules();
}

void World::FindLocksAndRules() {
    static_cast<WorldRules&>(*this) = {};
    ruleWeaponAllowedRange = ConfigData::weaponMaxRange;
    ForEachWorldItem([&](Vector2i, const WorldItem& item) {
        Take(lockWorldDataHelper, item);
        if (auto lock = std::dynamic_pointer_cast<ILockSmall>(item)) lockSmallDataHelper.push_back(std::move(lock));
        Take(ruleDataHelper, item);
        Take(ruleWeaponDataHelper, item);
        Take(rulePotionDataHelper, item);
        Take(ruleMountDataHelper, item);
    });
    if (ruleWeaponDataHelper) ruleWeaponAllowedRange = ruleWeaponDataHelper->allowedRange;
}

// --- Placing and removing blocks with a record ---

void World::PlaceItem(Vector2i p, BlockType type, const Owner& owner) {
    const WorldItem item = DataFactory::SpawnDataClassForEnum(type, worldItemId++);
    ProcessWorldItemBaseItem(*item);
    if (auto* totem = As<ClanTotemData>(item); totem && StaticPlayer::playerData)
        totem->level = StaticPlayer::playerData->GetCurrentClanLevel();
    if (type == GravityModifier) item->blockDirection = ConfigData::GetBlockDirectionByGravityMode(gravityMode);
    if (type == WeatherMachine) item->isAnimationOn = worldWeatherType != WeatherType::None;
    if (auto* lock = As<LockData>(item)) {
        lock->creationTime = lock->lastActivatedTime = BrindleTime::Get();
        lock->blockDirection = BlockDirection::None;
        lock->playerWhoOwnsLockId = owner.id;
        if (!owner.name.empty()) lock->playerWhoOwnsLockName = owner.name;
    }
    if (auto* lock = As<ILockSmall>(item)) lock->lockMapPoints = GetNewLockMapPoints(type, p, lock->ignoreEmptyArea);
    SetWorldItemData(p, item);

    CheckShouldSetTrapActivatedTicks(p);
    if (ConfigData::IsBlockTrap(type)) CheckShouldTrapBeOn(p, true);
    if (As<ILockWorld>(item)) presenter.UpdateRightsIconsOnWorldLockUpdate();
}

void World::SetGravityMode(GravityMode mode) {
    gravityMode = mode;
    for (const Vector2i p : GetMapPointsOfBlockType(GravityModifier)) {
        if (const WorldItem item = GetWorldItemData(p))
            item->blockDirection = ConfigData::GetBlockDirectionByGravityMode(mode);
        presenter.ChangeBlock(p);
    }
}

void World::RemoveItem(Vector2i p, BlockType old) {
    const WorldItem item = GetWorldItemData(p);
    const bool wasWorldLock = ConfigData::IsBlockLockWorld(old), wasSmallLock = ConfigData::IsBlockLockSmall(old);
    SetWorldItemData(p, nullptr);
    RemovePlantedSeed(p);

    if (wasWorldLock) {
        presenter.UpdateRightsIconsOnWorldLockUpdate();
        presenter.CheckDoorsWhenSomethingIsChanged();
    }
    if (wasSmallLock) {
        const auto* lock = As<ILockSmall>(item);
        presenter.CheckDoorsByLockSmallDestroy(lock ? lock->lockMapPoints : std::vector<Vector2i>());
    }
    if (wasWorldLock || wasSmallLock) presenter.UpdateGuestBooksAnimations();
    if (old == GravityModifier && !ContainsBlock(GravityModifier)) gravityMode = GravityMode::Normal;
    if (ConfigData::IsBlockMusicPlayer(old) && !DoesWorldContainsOtherMusicPlayers(p)) musicIndex = 0;
    if (ConfigData::IsBlockCheckPoint(old) && p == playerSpawnPoint) ResetSpawnPositionToStartPoint();

    // A gate behind the block keeps its wires.
    const BlockType wired = GetBlockWiringType(p) != None ? GetBlockWiringType(p) : old;
    if (WiringConfigData::IsWiringItemBase(wired) && !WiringConfigData::IsWiringLogicGate(wired)) DetachWiringItem(p);
    const PlayerData* player = StaticPlayer::playerData;
    if ((wasWorldLock || wasSmallLock) && player && player->IsWiringToolEquipped()) presenter.ActivateWiringLayer();
}

void World::CheckClanQuestBot(bool isPlaced) {
    const PlayerData* player = StaticPlayer::playerData;
    if (!player || clanID == 0 || player->clanId != clanID) return;
    constexpr const char* key = "clanQuestBot";
    Settings& settings = Settings::Device();
    if ((settings.GetInt(key) == 1) != isPlaced) {
        settings.SetInt(key, isPlaced);
        settings.Save();
        presenter.ShowQuestNotification();
    }
    presenter.UpdateClanQuestBotShowNewIconFlag(isPlaced && player->IsClanQuestPersonalNotificationNeeded());
}

// --- What an item's picture shows ---

void World::ProcessWorldItemBaseItem(WorldItemBase& item) const {
    const BlockType type = item.blockType;
    const auto showOpen = [&](bool isOpen) {
        item.isAnimationOn = !isOpen;
        item.useAnotherSprite = isOpen;
    };
    if (ConfigData::IsBlockStorage(type))
        item.isAnimationOn = item.useAnotherSprite = !item.GetIsSomethingIn();
    else if (ConfigData::IsBlockDonationBox(type))
        item.isAnimationOn = !item.GetIsSomethingIn();
    else if (ConfigData::IsBlockMusicPlayer(type))
        item.isAnimationOn = musicIndex != 0;
    else if (ConfigData::IsBlockGiftBox(type) || type == MagicCauldron || type == ColorOMat)
        item.isAnimationOn = item.GetIsSomethingIn();
    else if (type == FAMFoodMachine || type == FAMEvolverator)
        showOpen(!item.GetIsSomethingIn());
    else if (const auto* barrier = dynamic_cast<const IBattleBarrier*>(&item))
        showOpen(barrier->isOpen);
    else if (const auto* block = dynamic_cast<const IDisappearingBlock*>(&item))
        showOpen(block->isOpen);
    else if (const auto* lock = dynamic_cast<const LockData*>(&item)) {
        const bool isDecayed =
            ConfigData::IsLockDecayed(lock->playerWhoOwnsLockId, type, lock->lastActivatedTime, BrindleTime::Get());
        item.blockDirection = isDecayed ? BlockDirection::Up : BlockDirection::None;
    }
}

void World::UpdatePortalWOTWData(const std::string& targetWorldID) {
    for (const Vector2i p : GetMapPointsOfBlockType(PortalWOTW))
        if (auto* portal = As<IPortal>(GetWorldItemData(p))) {
            portal->name = portal->targetWorldID = targetWorldID;
            portal->targetEntryPointID = portal->entryPointID = "";
            portal->isLocked = false;
        }
}

bool World::DoesWorldContainsOtherMusicPlayers(Vector2i p) const {
    bool found = false;
    ForEachWorldItem([&](Vector2i place, const WorldItem& item) {
        found = found || (place != p && ConfigData::IsBlockMusicPlayer(item->blockType));
    });
    return found;
}
