#include "model/bson/Recycled.h"

#include <bit>
#include <new>

namespace {
constexpr std::size_t largestBlock = 8192, mostKept = 128 * 1024;  // bytes of one size

struct Block {
    Block* next;
};
struct Shelf {  // of blocks of one size, a power of two
    Block* first;
    std::size_t bytes;
};
// These have no destructors, as static documents are destroyed after all objects that have one.
thread_local Shelf shelves[std::bit_width(largestBlock)];
thread_local bool isClosed;

struct AtTheThreadsEnd {
    ~AtTheThreadsEnd() {
        isClosed = true;
        for (Shelf& shelf : shelves)
            while (shelf.first) ::operator delete(std::exchange(shelf.first, shelf.first->next));
    }
};

std::size_t RoundedUp(std::size_t size) { return std::bit_ceil(std::max(size, sizeof(Block))); }
Shelf& ShelfOf(std::size_t roundSize) { return shelves[std::bit_width(roundSize) - 1]; }
}  // namespace

void* RecycledMemory::Take(std::size_t size) {
    if (size > largestBlock) return ::operator new(size);
    size = RoundedUp(size);
    Shelf& shelf = ShelfOf(size);
    if (!shelf.first) return ::operator new(size);
    shelf.bytes -= size;
    return std::exchange(shelf.first, shelf.first->next);
}

void RecycledMemory::GiveBack(void* block, std::size_t size) noexcept {
    if (size > largestBlock || isClosed) return ::operator delete(block);
    thread_local const AtTheThreadsEnd cleaner;
    size = RoundedUp(size);
    Shelf& shelf = ShelfOf(size);
    if (shelf.bytes + size > mostKept) return ::operator delete(block);
    shelf.bytes += size;
    shelf.first = new (block) Block{shelf.first};
}
