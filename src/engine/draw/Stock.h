// A list of plain data that is made anew for each picture, with about as many elements as last time: it keeps its
// memory. New elements hold old data, so the caller must set all their fields.
#pragma once
#include <algorithm>
#include <memory>
#include <utility>

template <class T>
class Stock {
public:
    T* Take(std::size_t number) {
        if (next + number > last) Grow(number);
        return std::exchange(next, next + number);
    }
    void Clear() { next = all.get(); }
    std::size_t Count() const { return std::size_t(next - all.get()); }
    T& operator[](std::size_t index) const { return all[index]; }
    T* begin() const { return all.get(); }
    T* end() const { return next; }

private:
    [[gnu::noinline]] void Grow(std::size_t number) {  // separate, to keep Take short
        const std::size_t count = Count(), room = std::max<std::size_t>(4096, (count + number) * 2);
        std::unique_ptr<T[]> larger(new T[room]);
        std::copy(begin(), end(), larger.get());
        all = std::move(larger);
        next = &all[count];
        last = &all[room];
    }

    std::unique_ptr<T[]> all;
    T *next = nullptr, *last = nullptr;
};
