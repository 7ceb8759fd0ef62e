#include "app/Allocations.h"

#include <cstdlib>
#include <malloc.h>
#include <new>

static thread_local std::int64_t count = 0;

std::int64_t Allocations::Count() { return count; }

#ifdef __SANITIZE_ADDRESS__  // it has its own heap
extern "C" std::size_t __sanitizer_get_current_allocated_bytes();
std::size_t Allocations::BytesHeld() { return __sanitizer_get_current_allocated_bytes(); }
#else
std::size_t Allocations::BytesHeld() {
    const struct mallinfo2 heap = mallinfo2();
    return heap.uordblks + heap.hblkhd;
}

void* operator new(std::size_t size) {
    count++;
    if (void* memory = std::malloc(size ? size : 1)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
#endif
