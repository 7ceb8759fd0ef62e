// What goes on by itself, whoever is there. It stands beside its feature:
//     const ServerClock ENTRY{RunMatches};
#pragma once
#include "base/Entry.h"

class Server;

struct ServerClock {
    void (*run)(Server& server, double seconds);  // since the last call
    Entered<ServerClock> entered{this};

    static void RunAll(Server& server, double seconds);
};
