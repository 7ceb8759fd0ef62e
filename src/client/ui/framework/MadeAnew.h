// What outlives the screens of a scene. Another window size, or another language, makes them anew.
#pragma once
#include <map>

#include "base/Ref.h"
#include "engine/scene/Node.h"

Component* OwnerOfScreens();  // the world's or the main menu's; null in other scenes

// What a screen has to know again; for each type there is one, until the scene ends:
//     struct LastTab { int tab = 0; };
//     Lasting<LastTab>().tab = 1;
template <class T>
T& Lasting() {
    static Ref<Component> owner;
    static T kept;
    if (Component* now = OwnerOfScreens(); now != owner.Get()) owner = now, kept = {};
    return kept;
}

// How far the lists of a screen are scrolled.
class ScrolledLists {
public:
    explicit ScrolledLists(const Node& screen);
    void PutBack(const Node& screen) const;

private:
    std::map<std::string, Vector2> places;
};
