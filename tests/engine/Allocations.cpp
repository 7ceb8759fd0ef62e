#include "tests/engine/Allocations.h"

#include <cstdlib>
#include <new>

namespace {
thread_local int allocations = 0;
}
int AllocationsSoFar() { return allocations; }

void* operator new(std::size_t size) {
    allocations++;
    if (void* memory = std::malloc(size ? size : 1)) return memory;
    throw std::bad_alloc();
}
void* operator new(std::size_t size, const std::nothrow_t&) noexcept {  // our delete doesn't match a sanitizer's new
    allocations++;
    return std::malloc(size ? size : 1);
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
