// An allocator for memory that comes and goes with every message: small blocks are kept when they are freed, and used
// again. Each thread keeps its own.
#pragma once
#include <cstddef>

namespace RecycledMemory {
void* Take(std::size_t size);
void GiveBack(void* block, std::size_t size) noexcept;
}  // namespace RecycledMemory

template <class T>
struct Recycled {
    using value_type = T;
    Recycled() = default;
    template <class U>
    Recycled(const Recycled<U>&) {}
    T* allocate(std::size_t count) { return static_cast<T*>(RecycledMemory::Take(count * sizeof(T))); }
    void deallocate(T* block, std::size_t count) noexcept { RecycledMemory::GiveBack(block, count * sizeof(T)); }
    template <class U>
    bool operator==(const Recycled<U>&) const {
        return true;
    }
};
