// What features keep with the server, a room or a session, one of each type. It is made when first asked for, and gets
// its owner, if it wants that:
//     room.Of<Pets>().Step(seconds);
#pragma once
#include <map>
#include <memory>

template <class Owner>
class Belongings {
public:
    template <class Thing>
    Thing& Of() {
        if (Thing* thing = Find<Thing>()) return *thing;
        std::shared_ptr<Thing> made;
        if constexpr (requires(Owner & owner) { Thing{owner}; })
            made.reset(new Thing{static_cast<Owner&>(*this)});
        else
            made.reset(new Thing{});
        things[KeyOf<Thing>()] = made;
        return *made;
    }
    template <class Thing>
    Thing* Find() const {  // null unless somebody has asked for it
        const auto found = things.find(KeyOf<Thing>());
        return found == things.end() ? nullptr : static_cast<Thing*>(found->second.get());
    }

protected:
    void DropBelongings() { things.clear(); }

private:
    // Sources may have classes of the same name, each in its own unnamed namespace; so may their type_info.
    template <class Thing>
    static const void* KeyOf() {
        static char key;
        return &key;
    }
    std::map<const void*, std::shared_ptr<void>> things;
};
