// What features read or reckon before the first player comes, for it takes a moment, which nobody shall wait for:
//     const ServerStart ENTRY{[](Server& server) { server.Of<WorldRegister>(); }};
#pragma once
#include "base/Entry.h"

class Server;

struct ServerStart {
    void (*prepare)(Server& server);
    Entered<ServerStart> entered{this};
};
