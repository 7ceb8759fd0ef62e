// What a client may change in the record of a placed item, by sending it as it shall be ("WIU"), besides its direction:
//     const Settable<ISign> ENTRY{"text"};
//     const Settable<AwardTrophyData> ENTRY{};  // nothing
// A row holds for derived records, too, which may have one of their own besides.
#pragma once
#include "base/Entry.h"
#include "model/items/WorldItemBase.h"

struct SettableFields {
    bool (*isOf)(const WorldItem& item);
    std::vector<const char*> keys;
    Entered<SettableFields> entered{this};
};

template <class Record>
struct Settable : SettableFields {
    Settable(std::initializer_list<const char*> keys = {})
        : SettableFields{[](const WorldItem& item) { return As<Record>(item) != nullptr; }, keys} {}
};
