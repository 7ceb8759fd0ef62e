// What a client may change in a placed item by sending its new data ("WIU"), besides its direction and its picture.
// Everything else stays as the server knows it:
//     const Settable<ISign> ENTRY{"text"};
//     const Settable<AwardTrophyData> ENTRY{};  // nothing
// A row also holds for derived classes, unless they have one of their own.
#pragma once
#include <typeinfo>

#include "base/Entry.h"
#include "model/items/WorldItemBase.h"

class Room;

struct SettableFields {
    bool (*isOf)(const WorldItemBase& item);
    bool (*isExactly)(const WorldItemBase& item);
    std::vector<const char*> keys;
    Entered<SettableFields> entered{this};

    static std::vector<const char*> Of(const WorldItemBase& item);
};

// A world must stay small enough to be sent to new visitors: ask this before making an item's data longer.
std::size_t WeightOf(const WorldItem& item);  // in bytes
bool TakesMore(Room& room, std::size_t weightBefore, std::size_t weightNow);

template <class Record>
struct Settable : SettableFields {
    Settable(std::initializer_list<const char*> keys = {})
        : SettableFields{[](const WorldItemBase& item) { return dynamic_cast<const Record*>(&item) != nullptr; },
                         [](const WorldItemBase& item) { return typeid(item) == typeid(Record); }, keys} {}
};
