#include "app/Allocations.h"

#include <cstdlib>
#include <new>

static thread_local std::int64_t count = 0;

std::int64_t Allocations::Count() { return count; }

#ifndef __SANITIZE_ADDRESS__  // it has its own
void* operator new(std::size_t size) {
    count++;
    if (void* memory = std::malloc(size ? size : 1)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
#endif
