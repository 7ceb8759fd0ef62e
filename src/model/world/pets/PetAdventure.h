// What a pet finds on an adventure. The seed decides, so that the screen shows what the server will give.
#pragma once
#include <vector>

#include "model/items/Pets.h"

namespace PetAdventure {
struct Way {
    int level = 1;
    std::int64_t begin = 0, end = 0;  // ticks
    double happiness = 0, obedience = 0;
    std::int32_t seed = 0;
};
std::vector<BlockType> Finds(const Way& way);                      // each as often as it was found
std::vector<BlockType> FindsSoFar(const IPet& pet, DateTime now);  // all of them once it is back
}  // namespace PetAdventure
