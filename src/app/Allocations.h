// Counts heap allocations: a normal frame makes none.
#pragma once
#include <cstddef>
#include <cstdint>

namespace Allocations {
std::int64_t Count();     // by the calling thread, since its start
std::size_t BytesHeld();  // by all threads and libraries
}  // namespace Allocations
