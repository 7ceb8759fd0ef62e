#pragma once

namespace Device {
int MemoryInMegabytes();
}
