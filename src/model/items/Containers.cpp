#include "model/items/Containers.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "model/config/Limits.h"
#include "model/config/rules/Inventory.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/WearableHotSpotsValidity.h"

namespace {
void KeyField(BSONFields& fields, const char* name, InventoryKey& key) {
    std::int32_t number = InventoryKey::InventoryKeyToInt(key);
    fields(name, number);
    key = InventoryKey::IntToInventoryKey(number);
}

// Slots are stored as parallel lists, one for each field. The list of keys says how many there are.
void KeyList(BSONFields& fields, const char* name, std::vector<ItemSlot>& slots) {
    std::vector<std::int32_t> keys;
    for (const ItemSlot& slot : slots) keys.push_back(InventoryKey::InventoryKeyToInt(slot.key));
    fields(name, keys);
    slots.resize(keys.size());
    for (std::size_t i = 0; i < keys.size(); i++) slots[i].key = InventoryKey::IntToInventoryKey(keys[i]);
}

void AmountList(BSONFields& fields, const char* name, std::vector<ItemSlot>& slots) {
    std::vector<std::int32_t> amounts;
    for (const ItemSlot& slot : slots) amounts.push_back(slot.amount);
    fields(name, amounts);
    amounts.resize(slots.size());
    for (std::size_t i = 0; i < slots.size(); i++) slots[i].amount = Clamped<std::int16_t>(amounts[i]);
}

void PlayerList(BSONFields& fields, const char* name, std::vector<ItemSlot>& slots) {
    std::vector<std::string> ids;
    for (const ItemSlot& slot : slots) ids.push_back(slot.playerId);
    fields(name, ids);
    ids.resize(slots.size());
    for (std::size_t i = 0; i < slots.size(); i++) slots[i].playerId = ids[i];
}

// Null if there is no record at this index, or a broken one. The other slots keep theirs.
InventoryRecord RecordAt(const BSONObject& list, std::size_t place) try {
    const BSONValue* entry = list.Find(std::to_string(place));
    return entry ? InventoryDataFactory::ReadFrom(*entry) : nullptr;
} catch (const BSONError& error) {
    LogWarning("an item's record can't be read: {}", error.what());
    return nullptr;
}

// A document with a count, and one entry a slot: the item's record, or nothing.
void RecordList(BSONFields& fields, const char* name, std::vector<ItemSlot>& slots) {
    if (!fields.IsReading()) {
        BSONObject list;
        list.Set("DatasCount", std::int32_t(slots.size()));
        for (std::size_t i = 0; i < slots.size(); i++)
            list.Set(std::to_string(i), slots[i].record ? slots[i].record->GetAsBSON() : BSONValue());
        fields.Document().Set(name, list);
    } else {
        fields.ReadKey(name, [&](const BSONValue& value) {
            const BSONObject list(value);
            const auto count = std::min(Clamped<std::size_t>(list["DatasCount"].int32Value()), slots.size());
            for (std::size_t i = 0; i < count; i++) slots[i].record = RecordAt(list, i);
        });
    }
}

template <class T>
T EntryAt(const std::vector<T>& list, int index) {
    return index >= 0 && std::size_t(index) < list.size() ? list[std::size_t(index)] : T();
}
}  // namespace

void IStorage::Fields(BSONFields& fields) {
    KeyList(fields, "storageItemsAsInventoryKeys", slots);
    AmountList(fields, "storageItemsAmounts", slots);
    fields("maxStorageItems", maxStorageItems);
    RecordList(fields, "inventoryDatas", slots);
}

bool IStorage::IsAllowedToStoreItem(InventoryKey key) const {
    return ConfigData::IsAllowableItemToStorage(blockType, key);
}

void IDonationBox::Fields(BSONFields& fields) {
    KeyList(fields, "itemsAsInventoryKeys", slots);
    AmountList(fields, "itemsAmounts", slots);
    RecordList(fields, "inventoryDatas", slots);
    PlayerList(fields, "playerIds", slots);
    fields("minRarity", minRarity)("maxItems", maxItems);
}

void IDisplay::Fields(BSONFields& fields) {
    KeyField(fields, "storageItemAsInventoryKey", item);
    InventoryDataFactory::Field(fields, "inventoryData", inventoryData);
    fields("text", text);
}

bool IDisplay::IsAllowedToStoreItem(InventoryKey key) const {
    return ConfigData::IsAllowableItemToStorage(blockType, key);
}
void IDisplay::AddItemToDisplay(InventoryKey key, InventoryRecord record) {
    if (GetIsSomethingIn() || !IsAllowedToStoreItem(key)) return;
    item = key;
    inventoryData = std::move(record);
}
void IDisplay::RemoveItemFromDisplay() {
    item = {};
    inventoryData = nullptr;
}

void IMannequin::Fields(BSONFields& fields) {
    KeyList(fields, "itemsAsInventoryKeys", items);
    RecordList(fields, "inventoryDatas", items);
    fields("gender", gender);
}

// If two items need the same slot, the later one is seen.
HotSpots IMannequin::GetItemsInHotSpotArray() const {
    HotSpots worn;
    for (const ItemSlot& item : items)
        for (const AnimationHotSpots slot : WearableHotSpotsValidity::GetWearableHotSpots(item.key.blockType))
            worn[slot] = item.key.blockType;
    return worn;
}

void IGiftBox::Fields(BSONFields& fields) {
    KeyField(fields, "itemInventoryKeyAsInt", item);
    auto amount = Clamped<std::int16_t>(itemAmount);  // like every other stack
    fields("itemAmount", amount);
    itemAmount = amount;
    InventoryDataFactory::Field(fields, "inventoryData", inventoryData);
    fields("takeAmount", takeAmount);
}

void IGiftBox::AddItemToGiftBox(InventoryKey key, int amount, InventoryRecord record) {
    if (item.IsNone() && itemAmount == 0) {
        item = key;
        itemAmount = amount;
    } else if (item == key) {
        itemAmount += amount;
    } else {
        return;  // another item: its record must not replace this one's
    }
    inventoryData = std::move(record);
}

void IGiftBox::RemoveItemFromGiftBox() {
    item = {};
    itemAmount = 0;
    inventoryData = nullptr;
}

void IGiftBox::SetTakeAmount(int amount) { takeAmount = amount >= 1 && amount <= itemAmount ? amount : 0; }

int IGiftBox::GetTakeAmount() {
    if (takeAmount < 1 || takeAmount > ConfigData::maxItemsPerSlot) takeAmount = 1;
    return takeAmount;
}

void IGuestBook::Fields(BSONFields& fields) {
    fields("playerIds", playerIds)("messages", messages)("timestamps", timestamps)("approved", approved);
    fields("maxEntries", maxEntries)("locked", locked);
}

bool IGuestBook::HasPendingEntries() const { return std::find(approved.begin(), approved.end(), 0) != approved.end(); }
std::string IGuestBook::GetMessageAtIndex(int index) const { return EntryAt(messages, index); }
std::int64_t IGuestBook::GetTimestampAtIndex(int index) const { return EntryAt(timestamps, index); }
std::string IGuestBook::GetPlayerIDAtIndex(int index) const { return EntryAt(playerIds, index); }
bool IGuestBook::IsEntryApprovedAtIndex(int index) const { return EntryAt(approved, index) == 1; }
bool IGuestBook::ContainsMessageFromPlayerID(const std::string& playerID) const {
    return !playerID.empty() && std::find(playerIds.begin(), playerIds.end(), playerID) != playerIds.end();
}
