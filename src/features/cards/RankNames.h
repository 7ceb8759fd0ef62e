#pragma once
#include <string>

#include "model/data/CardSeasonData.h"

class Node;

std::string NameOfCardRank(CardRank rank);               // with its tier
void NameLeague(const Node& badge, CardLeagues league);  // shows the name above it, when it is tapped
