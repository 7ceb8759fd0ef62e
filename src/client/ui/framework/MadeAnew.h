// State that outlives a scene's screens, which are rebuilt when the window's size or the language changes.
#pragma once
#include <map>

#include "base/Ref.h"
#include "engine/scene/Node.h"

Component* OwnerOfScreens();  // the world's or the main menu's; null in other scenes

// What a rebuilt screen has to remember. There is one object of each type, until the scene ends:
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
