// Which poses a pet takes one after the other, by its mood and by what it does. All who see it draw the same.
#pragma once
#include <vector>

#include "model/items/Pets.h"
#include "model/world/pets/PetConduct.h"

namespace PetPoses {
using Pose = AIPetAnimationNames;

Pose Resting(const IPet& pet);  // at the beginning and the end of all it does
Pose Newborn(AIPetType kind);   // of one that was just made
std::vector<Pose> Of(const IPet& pet, const PetConduct& conduct);
}  // namespace PetPoses
