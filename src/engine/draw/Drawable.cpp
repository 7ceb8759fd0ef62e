#include "engine/draw/Drawable.h"

#include <algorithm>

namespace {
std::vector<Drawable*> all;
}

Drawable::Drawable() { all.push_back(this); }
Drawable::Drawable(const Drawable& other) : Component(other), visible(other.visible) { all.push_back(this); }
Drawable::~Drawable() {
    // The newest are the likeliest to go; the order of drawing comes from sort keys, not from this list.
    const auto place = std::find(all.rbegin(), all.rend(), this);
    *place = all.back();
    all.pop_back();
}
const std::vector<Drawable*>& Drawable::All() { return all; }
