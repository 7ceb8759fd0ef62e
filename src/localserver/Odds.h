// Draws one of many, by the odds of each: the second of {60, 26, 14} is drawn 26 times in a hundred.
//     const Prize& won = *DrawByOdds(prizes, &Prize::permille);
#pragma once
#include <algorithm>
#include <functional>
#include <span>

#include "base/Random.h"

// An iterator into the list; its end if all odds are 0.
template <class List, class Odds = std::identity>
auto DrawByOdds(const List& list, Odds odds = {}) {
    int all = 0;
    for (const auto& each : list) all += std::invoke(odds, each);
    int ticket = Random::Range(0, all);
    return std::ranges::find_if(list, [&](const auto& each) { return (ticket -= std::invoke(odds, each)) < 0; });
}

// The size of a fish or gemstone, from 0 to `largest`: most are tiny, one in a hundred is huge.
inline int DrawSize(int largest = 4) {
    constexpr int odds[] = {60, 26, 10, 3, 1};
    const std::span<const int> possible(odds, std::size_t(largest) + 1);
    return int(DrawByOdds(possible) - possible.begin());
}
