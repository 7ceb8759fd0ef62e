#pragma once
#include <string>

#include "model/data/CardSeasonData.h"

std::string NameOfCardRank(CardRank rank);  // with its tier
