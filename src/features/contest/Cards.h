// An outfit on a card.
#pragma once
#include <string>

#include "model/config/AvatarTypes.h"

class AvatarCopy;
struct BestSetEntryData;

enum class Gestures : std::uint8_t {
    Soon,    // after a look at the face
    AtOnce,  // the player has just chosen one
    InStep   // in step with the figure next to it
};
void ShowOutfit(AvatarCopy& avatar, const BestSetEntryData& entry, Gestures gestures = Gestures::Soon);
BestSetEntryData OwnOutfit(AnimationNames body, AnimationNames face);  // as the player is dressed now
std::string ThemeOf(const BestSetEntryData& entry);                    // as a whole sentence

// The confirmation of an entry, with its look and its price. Changing the entry during the same contest is free.
namespace ContestEntry {
void Confirm(AnimationNames body, AnimationNames face, bool isChange);
const BestSetEntryData& Sent();  // the outfit as it was sent
}  // namespace ContestEntry
