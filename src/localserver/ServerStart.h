// What features read or compute before the first player can connect, so that nobody has to wait for it:
//     const ServerStart ENTRY{[](Server& server) { server.Of<WorldRegister>(); }};
#pragma once
#include "base/Entry.h"

class Server;

struct ServerStart {
    void (*prepare)(Server& server);
    Entered<ServerStart> entered{this};
};
