// The program's options; --help lists them all.
//     const ServerOption ENTRY{"seed NUMBER", "makes landscapes and loot repeatable", SetSeed};
#pragma once
#include <string>

#include "base/Entry.h"

struct ServerOption {
    const char *name, *help;                // "port PORT"
    bool (*set)(const std::string& value);  // false when the value makes no sense
    Entered<ServerOption> entered{this};

    static bool Set(const std::string& name, const std::string& value);  // name: "--port"
    static std::string Help();
    static bool ReadSwitch(const std::string& value, bool& isOn);  // "yes" or "no"; false for anything else
};
