// The program's options; --help lists them all.
//     const ServerOption ENTRY{"event NAME", "that event comes every 20 s", SetEvent};
#pragma once
#include <string>

#include "base/Entry.h"

struct ServerOption {
    const char *name, *help;                // "port PORT"
    bool (*set)(const std::string& value);  // false when the value makes no sense
    Entered<ServerOption> entered{this};

    static bool Set(const std::string& name, const std::string& value);  // name: "--port"
    static std::string Help();
};
