// What suits each theme of the outfit contest, for the entrants that aren't players.
#pragma once
#include <string>
#include <vector>

#include "model/world/BlockType.h"

// Empty for an unknown theme. Odd numbers are women's outfits.
std::vector<BlockType> OutfitFor(const std::string& theme, int number);
