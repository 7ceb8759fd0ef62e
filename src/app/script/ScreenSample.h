// The data that a screen gets before it opens, so that scripts and tests can show it without playing up to it:
//     const ScreenSample ENTRY{Screen::ItemSignUI, [] { /* what it is told first */ }};
// If a screen shows several things, each has a named sample: "open SliderUI trash". The samples are in
// app/script/samples.
#pragma once
#include <string>
#include <vector>

#include "base/Entry.h"
#include "client/ui/framework/Screen.h"

Vector2i AvatarsTile();  // the avatar's tile, instead of that of the item to which the screen belongs

struct ScreenSample {
    ScreenSample(Screen screen, void (*tell)(), const char* name = "");
    static void (*Find(Screen screen, const std::string& name = ""))();  // null if there is none
    static std::vector<std::string> NamesOf(Screen screen);              // one empty name if there are none
};
