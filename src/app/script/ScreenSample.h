// What a screen is told before it opens, so that scripts and tests can show it without the long way that leads to it:
//     const ScreenSample ENTRY{Screen::ItemSignUI, [] { /* what it is told first */ }};
// One that shows several things has a named sample for each: "open SliderUI trash". Samples stand in
// app/script/samples.
#pragma once
#include <string>
#include <vector>

#include "base/Entry.h"
#include "client/ui/framework/Screen.h"

Vector2i AvatarsTile();  // the avatar's tile, in place of that of a thing which the screen belongs to

struct ScreenSample {
    ScreenSample(Screen screen, void (*tell)(), const char* name = "");
    static void (*Find(Screen screen, const std::string& name = ""))();  // null without one
    static std::vector<std::string> NamesOf(Screen screen);              // one empty name without any sample
};
