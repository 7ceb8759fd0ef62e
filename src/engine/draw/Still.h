// What a node and all nodes below it show now, as quads in drawing order. Clips and masks of its parts are left out.
#pragma once
#include <vector>

#include "engine/draw/DrawList.h"

class Node;
struct Affine;

class Still {
public:
    void Take(const Node& node);  // in the node's own units
    void Draw(DrawList& list, const Affine& place, SortKey key, Color tint = {}, int clip = 0) const;
    void Clear() { quads.clear(); }
    bool IsEmpty() const { return quads.empty(); }
    const std::vector<Quad>& Quads() const { return quads; }

private:
    std::vector<Quad> quads;
};
