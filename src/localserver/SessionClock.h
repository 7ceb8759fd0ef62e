// Called again and again for each player, in a world or in the menu. Each feature registers its own:
//     const SessionClock ENTRY{EndWhatIsOver};
#pragma once
#include "base/Entry.h"

class Session;

struct SessionClock {
    void (*run)(Session& session);
    Entered<SessionClock> entered{this};

    static void RunAll(Session& session);
};
