// Facts about the device.
#pragma once
#include <string>

namespace Device {
int MemoryInMegabytes();
std::string Language();  // "pl_PL.UTF-8"; empty if unknown
}  // namespace Device
