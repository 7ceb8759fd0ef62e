#include "engine/draw/Drawable.h"

namespace {
std::vector<Drawable*> all;  // a deleted one leaves a gap until the next call of All
bool hasGaps = false;
}  // namespace

Drawable::Drawable() : place(all.size()) { all.push_back(this); }
Drawable::Drawable(const Drawable& other) : Component(other), visible(other.visible), place(all.size()) {
    all.push_back(this);
}
Drawable::~Drawable() {
    all[place] = nullptr;
    hasGaps = true;
}

const std::vector<Drawable*>& Drawable::All() {
    if (std::exchange(hasGaps, false)) {
        std::erase(all, nullptr);
        for (std::size_t i = 0; i < all.size(); i++) all[i]->place = i;
    }
    return all;
}
