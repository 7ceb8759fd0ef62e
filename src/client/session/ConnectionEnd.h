// Forgets a request when the connection ends: its answer won't arrive any more, and a player who returns may ask again.
//     const ConnectionEnd ENTRY{[] { potionsOnTheirWay.clear(); }};
#pragma once
#include "base/Entry.h"

struct ConnectionEnd {
    void (*forget)();
    Entered<ConnectionEnd> entered{this};
};
