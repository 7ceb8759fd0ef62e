// State that features attach to the server, a room or a session: one object of each type, made on first use. Its
// constructor gets the owner if it takes one:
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
    Thing* Find() const {  // null until Of() has made it
        const auto found = things.find(KeyOf<Thing>());
        return found == things.end() ? nullptr : static_cast<Thing*>(found->second.get());
    }

protected:
    void DropBelongings() { things.clear(); }

private:
    // Two sources may have classes of the same name in their unnamed namespaces, perhaps with the same type_info.
    template <class Thing>
    static const void* KeyOf() {
        static char key;
        return &key;
    }
    std::map<const void*, std::shared_ptr<void>> things;
};
