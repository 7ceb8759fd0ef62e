// Counts what the main thread takes from the heap: a steady frame takes nothing.
#pragma once
#include <cstdint>

namespace Allocations {
std::int64_t Count();  // by the calling thread, since its start
}
