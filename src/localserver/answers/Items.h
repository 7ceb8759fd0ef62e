// What a client may change in the record of a placed item, by sending it as it shall be ("WIU"), besides which way it
// faces and which picture it shows. All else stays as this server knows it:
//     const Settable<ISign> ENTRY{"text"};
//     const Settable<AwardTrophyData> ENTRY{};  // nothing
// A row holds for derived records, too, unless they have one of their own.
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

// A world must stay light enough to be sent to who comes: whoever makes a record longer asks first.
std::size_t WeightOf(const WorldItem& item);  // in bytes
bool TakesMore(Room& room, std::size_t weightBefore, std::size_t weightNow);

template <class Record>
struct Settable : SettableFields {
    Settable(std::initializer_list<const char*> keys = {})
        : SettableFields{[](const WorldItemBase& item) { return dynamic_cast<const Record*>(&item) != nullptr; },
                         [](const WorldItemBase& item) { return typeid(item) == typeid(Record); }, keys} {}
};
