// Placed items that players can put other items into.
#pragma once
#include "model/config/AvatarTypes.h"
#include "model/config/ItemTypes.h"
#include "model/items/WorldItemBase.h"
#include "model/player/HotSpots.h"
#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"
#include "model/player/PlayerEnums.h"

struct ItemSlot {
    InventoryKey key;
    std::int16_t amount = 0;
    InventoryRecord record;  // for kinds that have one
    std::string playerId;    // who gave it, in donation boxes
};

// Chests, safes, wardrobes.
struct IStorage : WorldItemBase {
    std::vector<ItemSlot> slots;  // without gaps
    std::int32_t maxStorageItems = 4;

    bool GetIsSomethingIn() const override { return !slots.empty(); }
    bool IsAllowedToStoreItem(InventoryKey key) const;

protected:
    void Fields(BSONFields& fields) override;
};

struct IDonationBox : WorldItemBase {
    std::vector<ItemSlot> slots;
    ItemRollValuation minRarity = ItemRollValuation::None;  // that the owner accepts
    std::int32_t maxItems = 20;

    bool GetIsSomethingIn() const override { return !slots.empty(); }

protected:
    void Fields(BSONFields& fields) override;
};

// One item on show, and a message.
struct IDisplay : WorldItemBase {
    InventoryKey item;
    InventoryRecord inventoryData;
    std::string text;

    bool GetIsSomethingIn() const override { return !item.IsNone(); }
    bool IsAllowedToStoreItem(InventoryKey key) const;
    void AddItemToDisplay(InventoryKey key, InventoryRecord record);  // ignored if it is full or the item isn't allowed
    void RemoveItemFromDisplay();

protected:
    void Fields(BSONFields& fields) override;
};

struct IMannequin : WorldItemBase {
    std::vector<ItemSlot> items;  // in the order they were put on; amounts are ignored
    Gender gender = Gender::Male;

    bool GetIsSomethingIn() const override { return !items.empty(); }
    HotSpots GetItemsInHotSpotArray() const;

protected:
    void Fields(BSONFields& fields) override;
};

// A stack of one item, from which visitors take a few at a time.
struct IGiftBox : WorldItemBase {
    InventoryKey item;
    std::int32_t itemAmount = 0;
    InventoryRecord inventoryData;

    bool GetIsSomethingIn() const override { return itemAmount > 0; }
    void AddItemToGiftBox(InventoryKey key, int amount, InventoryRecord record);
    void RemoveItemFromGiftBox();
    void SetTakeAmount(int amount);  // one that doesn't fit becomes 1
    int GetTakeAmount();

protected:
    void Fields(BSONFields& fields) override;

private:
    std::int32_t takeAmount = 1;
};

// Visitors write, and the owner approves.
struct IGuestBook : WorldItemBase {
    // Parallel lists. Documents may have lists of different lengths, so read them through the functions.
    std::vector<std::string> playerIds, messages;
    std::vector<std::int64_t> timestamps;
    std::vector<std::int32_t> approved;  // 1 yes, 0 not yet
    std::int32_t maxEntries = 20;
    bool locked = false;

    bool HasPendingEntries() const;
    int GetEntryCount() const { return int(messages.size()); }
    bool HasRoomForEntries() const { return GetEntryCount() < maxEntries; }
    std::string GetMessageAtIndex(int index) const;
    std::int64_t GetTimestampAtIndex(int index) const;
    std::string GetPlayerIDAtIndex(int index) const;
    bool IsEntryApprovedAtIndex(int index) const;
    bool ContainsMessageFromPlayerID(const std::string& playerID) const;

protected:
    void Fields(BSONFields& fields) override;
};
