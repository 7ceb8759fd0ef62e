// The name that players read for a kind that has none of its own, from the words of its type: "HatCapBlue" is a Blue
// Cap, "FishHerringSmall" a Small Herring.
#pragma once
#include <string>
#include <string_view>

std::string NameFromWords(std::string_view type);
