// One of many, by the odds of each: the second of {60, 26, 14} comes 26 times in a hundred.
//     const Prize& won = *DrawByOdds(prizes, &Prize::permille);
#pragma once
#include <algorithm>
#include <functional>
#include <span>

#include "base/Random.h"

// Where it stands in the list; its end when nothing can come.
template <class List, class Odds = std::identity>
auto DrawByOdds(const List& list, Odds odds = {}) {
    int all = 0;
    for (const auto& each : list) all += std::invoke(odds, each);
    int ticket = Random::Range(0, all);
    return std::ranges::find_if(list, [&](const auto& each) { return (ticket -= std::invoke(odds, each)) < 0; });
}

// Fish and gemstones: most are tiny, one in a hundred is huge. From 0, up to the largest that can come.
inline int DrawSize(int largest = 4) {
    constexpr int odds[] = {60, 26, 10, 3, 1};
    const std::span<const int> possible(odds, std::size_t(largest) + 1);
    return int(DrawByOdds(possible) - possible.begin());
}
