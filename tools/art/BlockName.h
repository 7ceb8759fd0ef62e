// What a block's name says about its looks: its words, the colours among them, and its number in a series.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "Palette.h"

std::vector<std::string> WordsOf(std::string_view name);  // "OldTVStand2" gives Old, TV, Stand, 2

struct BlockName {
    std::string text;
    std::vector<std::string> all;     // its words, without a paint's own name
    std::vector<std::string> words;   // those that aren't colours
    std::vector<const Ramp*> colors;  // in the order of their words
    std::string thing;                // its last word, which says what it is
    std::string series;               // the name without its colours and its last number
    int number = 0;  // the last number, letter ("Graffiti1c" is 3) or quarter of a series; 0 if there is none

    explicit BlockName(std::string_view name);
    bool Has(std::string_view word) const;
    std::string WithoutColors() const;  // the same for names that only differ in colour
};
