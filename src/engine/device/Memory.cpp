#include "engine/device/Memory.h"

#include <unistd.h>

int Device::MemoryInMegabytes() { return int(sysconf(_SC_PHYS_PAGES) / 1024 * sysconf(_SC_PAGESIZE) / 1024); }
