#include "model/player/Inventory.h"

std::int16_t Inventory::operator[](InventoryKey key) const {
    const auto place = places.find(key);
    return place == places.end() ? std::int16_t(0) : order[place->second].slot.amount;
}

void Inventory::Set(InventoryKey key, std::int16_t amount) {
    if (const auto place = places.find(key); place != places.end()) {
        order[place->second].slot.amount = amount;
        return;
    }
    std::size_t place = order.size();
    if (freePlaces.empty()) {
        order.emplace_back();
    } else {
        place = freePlaces.back();
        freePlaces.pop_back();
    }
    order[place] = {{key, amount}, true};
    places.emplace(key, place);
}

void Inventory::Remove(InventoryKey key) {
    const auto place = places.find(key);
    if (place == places.end()) return;
    order[place->second] = {};
    freePlaces.push_back(place->second);
    places.erase(place);
}

std::vector<Inventory::Slot> Inventory::Slots() const {
    std::vector<Slot> slots;
    slots.reserve(places.size());
    CopyTo(slots);
    return slots;
}

void Inventory::CopyTo(std::vector<Slot>& slots) const {
    slots.clear();
    for (const Place& place : order)
        if (place.taken) slots.push_back(place.slot);
}
