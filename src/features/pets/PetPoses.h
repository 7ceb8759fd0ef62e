// The sequence of a pet's poses, which depends on its mood and behaviour. All clients get the same one.
#pragma once
#include <vector>

#include "model/items/Pets.h"
#include "model/world/pets/PetConduct.h"

namespace PetPoses {
using Pose = AIPetAnimationNames;

Pose Resting(const IPet& pet);  // before and after everything else
Pose Newborn(AIPetType kind);   // for a pet that was just created
std::vector<Pose> Of(const IPet& pet, const PetConduct& conduct);
}  // namespace PetPoses
