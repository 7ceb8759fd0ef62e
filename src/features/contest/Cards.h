// An outfit on a card.
#pragma once
#include <string>

#include "model/config/AvatarTypes.h"

class AvatarCopy;
struct BestSetEntryData;

void ShowOutfit(AvatarCopy& avatar, const BestSetEntryData& entry);
BestSetEntryData OwnOutfit(AnimationNames body, AnimationNames face);  // as the player is dressed now
std::string ThemeOf(const BestSetEntryData& entry);                    // as a whole sentence

// The last question before an entry: what it looks like, and what it costs. A change of this contest's entry is free.
namespace ContestEntry {
void Confirm(AnimationNames body, AnimationNames face, bool isChange);
const BestSetEntryData& Sent();  // the outfit as it was then
}  // namespace ContestEntry
