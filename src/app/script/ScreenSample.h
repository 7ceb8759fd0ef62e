// What a screen is told before it opens, so that scripts and tests can show it without the long way that leads to it:
//     static const ScreenSample sample{Screen::ItemSignUI, [] { /* what it is told first */ }};
// Samples stand in app/script/samples, a file for each screen.
#pragma once
#include "ui/framework/Screen.h"

struct ScreenSample {
    ScreenSample(Screen screen, void (*tell)());
    static void (*Find(Screen screen))();  // null without one
};
