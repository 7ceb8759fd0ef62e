// What goes on by itself with each player, in a world or in the menu. It stands beside its feature:
//     const SessionClock ENTRY{EndWhatIsOver};
#pragma once
#include "base/Entry.h"

class Session;

struct SessionClock {
    void (*run)(Session& session);
    Entered<SessionClock> entered{this};

    static void RunAll(Session& session);
};
