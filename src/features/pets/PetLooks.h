// How pets are drawn, as described in assets/looks/pets.txt: pieces in their owners' colours, moved by poses.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "base/Vectors.h"
#include "engine/draw/DrawList.h"
#include "model/config/PetTypes.h"
#include "model/player/PetState.h"

enum class SoundType : std::int32_t;
struct Affine;

namespace PetLooks {
// Its kind, size and colours: everything that doesn't move.
struct Coat {
    AIPetType kind = AIPetType::Dog;
    int size = 0;                // young, grown, old
    std::array<Color, 6> paint;  // the base, then the sections
    bool operator==(const Coat&) const = default;
};
Coat CoatOf(AIPetType kind, const PetState& pet);

struct Moment {
    AIPetAnimationNames pose = AIPetAnimationNames::Stand_Neutral;
    float seconds = 0;  // since it began
    bool isBlinking = false, looksLeft = false;
};
// `place` is at its feet.
void Draw(DrawList& list, const Affine& place, SortKey key, const Coat& coat, const Moment& moment);
float Height(const Coat& coat);  // scene units, to its head

float Length(AIPetType kind, AIPetAnimationNames pose);  // seconds, without repeating
// The sound between two times of a pose; usually none.
std::optional<SoundType> SoundBetween(AIPetType kind, AIPetAnimationNames pose, float from, float to);

std::vector<std::string> Read(const std::string& text);  // returns a line for each error
}  // namespace PetLooks
