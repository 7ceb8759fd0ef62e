// What suits each theme of the contest for the best outfit: those who take part without players dress accordingly.
#pragma once
#include <string>
#include <vector>

#include "model/world/BlockType.h"

// Nothing for a theme that isn't known. Odd ones are women's.
std::vector<BlockType> OutfitFor(const std::string& theme, int number);
