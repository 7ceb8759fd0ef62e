// Values to draw in random order. All of them are drawn before any is drawn again.
#pragma once
#include <vector>

#include "base/Random.h"

template <class T>
class ShuffleBag {
public:
    // Also puts back everything that has been drawn.
    void Add(T item, int times = 1) {
        if (times > 0) items.insert(items.end(), std::size_t(times), item);
        left = items.size();
    }
    bool IsEmpty() const { return items.empty(); }
    T Next() {
        if (items.empty()) return T{};
        if (left == 0) left = items.size();
        const auto drawn = std::size_t(Random::Range(0, int(left)));
        std::swap(items[drawn], items[--left]);
        return items[left];
    }

private:
    std::vector<T> items;
    std::size_t left = 0;  // the others have been drawn
};
