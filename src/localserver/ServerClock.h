// Called again and again, whether or not anybody is connected. Each feature registers its own:
//     const ServerClock ENTRY{RunMatches};
#pragma once
#include "base/Entry.h"

class Server;

struct ServerClock {
    void (*run)(Server& server, double seconds);  // since the last call
    Entered<ServerClock> entered{this};

    static void RunAll(Server& server, double seconds);
};
