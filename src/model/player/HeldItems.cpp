// The player's items: how many there are of each, and what fits.
#include "base/EnumNames.h"
#include "base/Log.h"
#include "model/config/Economy.h"
#include "model/config/Limits.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Categories.h"
#include "model/config/rules/Consumables.h"
#include "model/config/rules/Hits.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Minigames.h"
#include "model/config/rules/Prices.h"
#include "model/config/rules/Rarity.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/InventoryOrder.h"
#include "model/player/InventoryRecords.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerPresenter.h"
#include "model/player/RecordValues.h"
#include "model/transport/SessionState.h"
#include "model/world/CollectableData.h"
#include "model/world/PositionConversions.h"
#include "model/world/World.h"

// -------------------------------------------------------------------------------------------------- adding, removing

void PlayerData::AddItemToInventory(InventoryKey key, int amount, InventoryRecord record) {
    if (amount < 1) return;
    if (inventory.Contains(key)) {
        const int before = inventory[key];
        const auto now = Clamped<std::int16_t>(Plus(before, amount));
        inventory.Set(key, now);
        return inventoryItemAmountChanged.Call(key, now, amount);
    }
    inventory.Set(key, Clamped<std::int16_t>(amount));
    const bool needsRecord =
        key.itemType != InventoryItemType::Seed && InventoryDataFactory::DoesEnumNeedDataClass(key.blockType);
    inventoryItemAddedOrRemoved.Call(key);
    if (record)
        inventoryData[key] = std::move(record);
    else if (needsRecord)
        LogError("InventoryItemBase is missing BlockType: {} InventoryItemType: {} Amount: {}", NameOf(key.blockType),
                 NameOf(key.itemType), amount);
}

void PlayerData::RemoveItemsFromInventory(InventoryKey key, int amount) {
    if (amount < 1 || !inventory.Contains(key)) return;
    const int left = Plus(inventory[key], -amount);
    if (left > 0) {
        inventory.Set(key, std::int16_t(left));
        return inventoryItemAmountChanged.Call(key, left, -amount);
    }
    inventory.Remove(key);
    inventoryData.erase(key);
    inventoryItemAddedOrRemoved.Call(key);
}

void PlayerData::AddFromCollectable(const CollectableData& collectable) {
    const int amount = collectable.amount;
    if (collectable.isGem) {
        const int value = amount * ConfigData::GetGemValue(collectable.gemType);
        AddGems(value);
        PlayerPresenter::Current().TrackAddGems("collectable", value);
        AddStatistics(StatisticsKey::Gems_Collected, value);
    } else if (ConfigData::IsNonInventoryCollectable(collectable.blockType)) {
        if (ConfigData::GetLightCrystalWorldLightingScaleValue(collectable.blockType) > 0)
            PlayerPresenter::Current().UpdateWorldLightingByCollectable(collectable.blockType);
    } else {
        AddItemToInventory(collectable.GetInventoryKey(), amount, collectable.inventoryData);
    }
}

void PlayerData::RemoveCollectable(const CollectableData& collectable) {
    if (collectable.isGem)
        RemoveGems(collectable.amount * ConfigData::GetGemValue(collectable.gemType));
    else
        RemoveItemsFromInventory(collectable.GetInventoryKey(), collectable.amount);
}

void PlayerData::AddNewPlayerInventoryItems() {
    for (const InventoryKey key : GetInventoryAsOrderedByInventoryItemType())
        RemoveItemsFromInventory(key, ConfigData::maxItemsPerSlot);
    for (const auto& item : ConfigData::GetNewPlayerInventoryItems(gender)) {
        const InventoryKey key{item.blockType, item.inventoryItemType};
        AddItemToInventory(key, item.amount, InventoryDataFactory::SpawnFor(key));
    }
}

// --------------------------------------------------------------------------------------------------------- what fits

bool PlayerData::HasItemAmountInInventory(InventoryKey key, int amount) const {
    return inventory.Contains(key) && inventory[key] >= amount;
}

PickUpResult PlayerData::CanPlayerPick(InventoryKey key, int amount, bool isAdminPick) const {
    if (!isAdminPick && !ConfigData::CanPlayerHaveInInventory(key.blockType)) return PickUpResult::NotAllowed;
    if (amount <= 0 || key.blockType == BlockType::None) return PickUpResult::StackFull;
    const int limit = ConfigData::GetMaxItemsPerSlot(key), held = inventory[key];
    if (inventory.Contains(key) && held >= limit) return PickUpResult::StackFull;
    if (!inventory.Contains(key) && !HasFreeSlots(1)) return PickUpResult::NoSpace;
    return amount <= limit - held ? PickUpResult::All : PickUpResult::Partial;
}

PickUpResult PlayerData::CanPlayerPick(const CollectableData& collectable, bool isAdminPick) const {
    if (const World* world = SessionState::world.Get(); world && !isAdminPick) {
        const Vector2i mapPoint =
            PositionConversions::ConvertCollectablePosToMapPoint(collectable.posX, collectable.posY);
        if (!ConfigData::CanPlayerPickCollectableFromMapPoint(*world, mapPoint, IsPlayerCurrentlyVIP(), this))
            return PickUpResult::NotAllowed;
    }
    if (collectable.isGem || ConfigData::IsNonInventoryCollectable(collectable.blockType)) return PickUpResult::All;
    return CanPlayerPick(collectable.GetInventoryKey(), collectable.amount, isAdminPick);
}

int PlayerData::HowMuchCanPlayerPick(InventoryKey key) const {
    if (key.blockType == BlockType::None || !ConfigData::CanPlayerHaveInInventory(key.blockType)) return 0;
    if (!inventory.Contains(key) && !HasFreeSlots(1)) return 0;
    return std::max(0, ConfigData::GetMaxItemsPerSlot(key) - inventory[key]);
}

// Each item that isn't held yet counts, even if the list contains it twice.
bool PlayerData::DoesPlayerHaveRoomForMultipleItems(const std::vector<CollectableData>& items,
                                                    int& requiredExtraSlots) const {
    const auto needsSlot = [&](const CollectableData& each) { return GetCount(each.GetInventoryKey()) <= 0; };
    const auto needed = int(std::ranges::count_if(items, needsSlot));
    requiredExtraSlots = HasFreeSlots(needed) ? 0 : needed - GetCurrentFreeSlotsCount();
    return requiredExtraSlots == 0;
}

bool PlayerData::DoesPlayerHaveRoomForMultipleStacks(const std::vector<CollectableData>& items,
                                                     InventoryKey& firstProblematicItem) const {
    const auto tooMuch = std::ranges::find_if(items, [&](const CollectableData& each) {
        const InventoryKey key = each.GetInventoryKey();
        return GetCount(key) + each.amount > ConfigData::GetMaxItemsPerSlot(key);
    });
    firstProblematicItem = tooMuch == items.end() ? InventoryKey() : tooMuch->GetInventoryKey();
    return tooMuch == items.end();
}

bool PlayerData::DoesPlayerInventoryAllowFishing(InventoryKey bait) const {
    const int baits = GetCount(bait);
    if (baits <= 0 || (baits > 1 && !HasFreeSlots(1))) return false;
    const auto slots = inventory.Slots();
    return std::all_of(slots.begin(), slots.end(), [&](const Inventory::Slot& slot) {
        return slot.key.blockType == BlockType::ConsumableMessageBottleNote ||
               !ConfigData::IsFishable(slot.key.blockType) || CanPlayerPick(slot.key, 1) == PickUpResult::All;
    });
}

// --------------------------------------------------------------------------------------------------------- questions

std::vector<InventoryKey> PlayerData::GetInventoryAsOrderedByInventoryItemType() const {
    std::vector<InventoryKey> keys;
    for (const Inventory::Slot& slot : inventory.Slots()) keys.push_back(slot.key);
    InventoryOrder::Sort(keys);
    return keys;
}

bool PlayerData::DoesPlayerHaveItemOfMinRarity(ItemRollValuation rarity) const {
    const auto slots = inventory.Slots();
    return std::any_of(slots.begin(), slots.end(), [&](const Inventory::Slot& slot) {
        return ConfigData::GetGenericItemRarity(slot.key) >= rarity;
    });
}

bool PlayerData::HasValidMiningPickaxe() const {
    const auto pickaxes = ConfigData::GetPickaxes();
    return std::any_of(pickaxes.begin(), pickaxes.end(), [&](BlockType type) {
        const PickaxeInventoryData* pickaxe = GetDurabilityData(type);
        return pickaxe && pickaxe->durability > 0 && IsItemAvailable(InventoryKey(type));
    });
}

namespace {
template <class IsOfKind>
int MostHeld(const Inventory& inventory, IsOfKind isOfKind) {
    int most = 0;
    for (const Inventory::Slot& slot : inventory.Slots())
        if (slot.amount > most && isOfKind(slot.key)) most = slot.amount;
    return most;
}
template <class IsOfKind>
InventoryKey FirstWith(const Inventory& inventory, int amount, IsOfKind isOfKind) {
    for (const Inventory::Slot& slot : inventory.Slots())
        if (slot.amount >= amount && isOfKind(slot.key)) return slot.key;
    return {};
}
auto IsIn(InventorySubCategoryType category) {
    return [=](InventoryKey key) { return ConfigData::GetInventorySubCategoryTypeByInventoryKey(key) == category; };
}
auto IsIn(InventoryMainCategoryType category) {
    return [=](InventoryKey key) { return ConfigData::GetMainCategoryFromInventoryKey(key) == category; };
}
auto IsIn(InventoryOrderType group) {
    return [=](InventoryKey key) { return ConfigData::GetInventoryOrderType(key.blockType) == group; };
}
}  // namespace

int PlayerData::GetMaxCountForSubCategoryItem(InventorySubCategoryType category) const {
    return MostHeld(inventory, IsIn(category));
}
int PlayerData::GetMaxCountForMainCategoryItem(InventoryMainCategoryType category) const {
    return MostHeld(inventory, IsIn(category));
}
int PlayerData::GetMaxCountForInventoryOrderTypeItem(InventoryOrderType type) const {
    return MostHeld(inventory, IsIn(type));
}
InventoryKey PlayerData::GetFirstSubCategoryItemWithRequiredAmount(InventorySubCategoryType category,
                                                                   int amount) const {
    return FirstWith(inventory, amount, IsIn(category));
}
InventoryKey PlayerData::GetFirstMainCategoryItemWithRequiredAmount(InventoryMainCategoryType category,
                                                                    int amount) const {
    return FirstWith(inventory, amount, IsIn(category));
}
InventoryKey PlayerData::GetFirstInventoryOrderTypeItemWithRequiredAmount(InventoryOrderType type, int amount) const {
    return FirstWith(inventory, amount, IsIn(type));
}

// ---------------------------------------------------------------------------------------------------- items' records

InventoryRecord PlayerData::GetInventoryData(InventoryKey key) const {
    const auto found = inventoryData.find(key);
    return found == inventoryData.end() ? nullptr : found->second;
}
FamiliarInventoryData* PlayerData::GetFamiliarData(BlockType type) const {
    return As<FamiliarInventoryData>(GetInventoryData(InventoryKey(type)));
}
PickaxeInventoryData* PlayerData::GetDurabilityData(BlockType type) const {
    return As<PickaxeInventoryData>(GetInventoryData(InventoryKey(type)));
}
PetInventoryData* PlayerData::GetPetData(BlockType type) const {
    return As<PetInventoryData>(GetInventoryData(InventoryKey(type)));
}
void PlayerData::UpdateInventoryData(InventoryKey key, InventoryRecord record) {
    if (inventoryData.contains(key)) inventoryData[key] = std::move(record);
}
void PlayerData::ReplaceInventoryItemBaseInInventory(InventoryKey key, InventoryRecord record) {
    inventoryData[key] = std::move(record);
}

// ------------------------------------------------------------------------------------------------ belt and statistics

void PlayerData::SetBeltItem(InventoryKey key) {
    beltItem1 = GetCount(key) > 0 && HasCompletedIntroTutorial() ? key : InventoryKey();
}
InventoryKey PlayerData::GetBeltItem() {
    if (GetCount(beltItem1) <= 0) beltItem1 = {};
    return beltItem1;
}

void PlayerData::AddStatistics(StatisticsKey key, int amount) {
    if (std::size_t(key) < statisticsList.size()) SetStatistics(key, Plus(GetStatistic(key), amount));
}
void PlayerData::SetStatistics(StatisticsKey key, int amount) {
    if (std::size_t(key) < statisticsList.size()) statisticsList[std::size_t(key)] = amount;
}
