// What the device is like.
#pragma once
#include <string>

namespace Device {
int MemoryInMegabytes();
std::string Language();  // "pl_PL.UTF-8"; empty when it has none
}  // namespace Device
