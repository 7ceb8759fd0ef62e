// The pictures of one movement are called NAME, NAME@1, NAME@2 and so on.
#pragma once
#include <string>
#include <vector>

#include "engine/draw/OptionalSprite.h"

inline std::vector<const Sprite*> FindSeries(const std::string& name) {
    std::vector<const Sprite*> series;
    for (const Sprite* next = Sprites::Find(name); next;
         next = Sprites::FindOptional(name + "@" + std::to_string(series.size())))
        series.push_back(next);
    return series;
}
