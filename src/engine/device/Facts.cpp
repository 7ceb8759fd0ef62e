#include "engine/device/Facts.h"

#include <cstdlib>
#include <unistd.h>

int Device::MemoryInMegabytes() { return int(sysconf(_SC_PHYS_PAGES) / 1024 * sysconf(_SC_PAGESIZE) / 1024); }

std::string Device::Language() {
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(variable); value && *value) return value;
    return "";
}
