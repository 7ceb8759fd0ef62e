// How many of each item a player holds. Items keep the order in which they were added; a new one takes the place of one
// that has been removed.
#pragma once
#include <unordered_map>

#include "model/player/InventoryKey.h"

class Inventory {
public:
    struct Slot {
        InventoryKey key;
        std::int16_t amount = 0;
        bool operator==(const Slot&) const = default;
    };

    int Count() const { return int(places.size()); }  // different items
    bool Contains(InventoryKey key) const { return places.contains(key); }
    std::int16_t operator[](InventoryKey key) const;  // 0 if it isn't held
    void Set(InventoryKey key, std::int16_t amount);
    void Remove(InventoryKey key);
    void Clear() { *this = Inventory(); }
    std::vector<Slot> Slots() const;
    void CopyTo(std::vector<Slot>& slots) const;  // reuses the vector's memory

private:
    struct Place {
        Slot slot;
        bool taken = false;
    };
    std::vector<Place> order;
    std::vector<std::size_t> freePlaces;  // the last one is taken first
    std::unordered_map<InventoryKey, std::size_t> places;
};
