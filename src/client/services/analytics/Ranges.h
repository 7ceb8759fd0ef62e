// Numbers are sent to the analytics services as coarse ranges.
#pragma once
#include <cstddef>
#include <string>

#include "model/player/CollectionCardData.h"

struct Range {
    int below;
    const char* text;
};
template <std::size_t count>
const char* In(const Range (&ranges)[count], int number, const char* beyond) {
    for (const Range& range : ranges)
        if (number < range.below) return range.text;
    return beyond;
}

const char* MemoryRange(int megabytes);
std::string CardName(Card card);  // "Card007"
