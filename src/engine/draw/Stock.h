// Plain things that are made anew for each picture, about as many as for the last one. Their memory stays, and nobody
// clears it in between: who takes one fills it in.
#pragma once
#include <algorithm>
#include <cstddef>
#include <memory>
#include <type_traits>

template <class T>
class Stock {
    static_assert(std::is_trivially_copyable_v<T>);

public:
    T* Take(std::size_t count) {
        if (next + count > last) Grow();
        T* taken = next;
        next += count;
        return taken;
    }
    void Clear() { next = all.get(); }
    std::size_t Count() const { return std::size_t(next - all.get()); }
    T& operator[](std::size_t index) const { return all[index]; }
    T* begin() const { return all.get(); }
    T* end() const { return next; }

private:
    [[gnu::noinline]] void Grow() {
        const std::size_t used = Count(), size = std::max<std::size_t>(4096, used * 2);
        std::unique_ptr<T[]> larger(new T[size]);
        std::copy_n(all.get(), used, larger.get());
        all = std::move(larger);
        next = all.get() + used;
        last = all.get() + size;
    }

    std::unique_ptr<T[]> all;
    T *next = nullptr, *last = nullptr;
};
