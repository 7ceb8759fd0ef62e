// What waits for an answer forgets it when the connection ends: none that was under way comes any more, and whoever
// comes back may ask again.
//     const ConnectionEnd ENTRY{[] { potionsOnTheirWay.clear(); }};
#pragma once
#include "base/Entry.h"

struct ConnectionEnd {
    void (*forget)();
    Entered<ConnectionEnd> entered{this};
};
