// Plays written music. A tune has a line for each instrument; in it stand notes and, after a colon, how many beats they
// last: "C4:2 D4+F4 -:0.5". They sound together with +, "-" is a rest, "|" only helps the eye.
//     tune NAME BEATS-A-MINUTE
//         INSTRUMENT LOUDNESS : NOTES
#pragma once
#include <string>

#include "Synth.h"

struct Tune {
    std::string name;
    float beatsPerMinute = 80;
    std::vector<std::string> parts;

    Samples Play() const;  // left and right in turn; it can begin anew where it ends
};
