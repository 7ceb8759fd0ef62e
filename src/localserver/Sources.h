// Where players get things that no table of the model sells, grows or makes. A test starts with what newcomers have and
// follows all sources, so that there is nothing that nobody can get.
//     const Source ENTRY{[] { return Yields{{.needs = {Spraycan}, .things = Types(graffiti)}}; }};
#pragma once
#include <functional>
#include <vector>

#include "base/Entry.h"
#include "model/world/BlockType.h"

struct Yield {
    std::vector<BlockType> needs, things;  // a player with all of `needs` can get each of `things`
};
using Yields = std::vector<Yield>;

struct Source {
    Yields (*yields)();
    Entered<Source> entered{this};
};

template <class List, class Of = std::identity>
std::vector<BlockType> Types(const List& list, Of of = {}) {
    std::vector<BlockType> types;
    for (const auto& each : list) types.push_back(std::invoke(of, each));
    return types;
}
